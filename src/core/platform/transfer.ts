import { files } from "./files";
import { streamFetch } from "./streamFetch";

/** Moves whole files over the network, past the HTTP client and its hooks. */

export type FormPart =
  { name: string; value: string } | { name: string; file: string; fileName: string; type: string };

interface Transfer {
  url: string;
  headers?: Record<string, string>;
  /** Milliseconds for the whole transfer. */
  timeout: number;
  signal?: AbortSignal;
}

export interface UploadRequest extends Transfer {
  method?: "POST" | "PUT";
  /** The path of the file that is the body, or the parts of a form in their order. */
  body: string | FormPart[];
  onProgress?: (sent: number, total: number) => void;
  /** Milliseconds between two reports of progress, at least. */
  progressInterval?: number;
}

export interface DownloadRequest extends Transfer {
  method?: "GET" | "POST";
  /** The text that a POST sends. */
  body?: string;
  /** The path that gets the answer's body, whatever its status. */
  to: string;
  redirect?: "follow" | "manual";
  onProgress?: (received: number) => void;
}

export interface TransferAnswer {
  status: number;
  /** By their names in lower case. */
  headers: Record<string, string>;
}

const BINARY = "application/octet-stream";
const CANCELLED = "cancel request";
const TIMED_OUT = "网络不给力，请重试";
const BROKEN = "网络连接错误";

/** Completes with any answer of the server; fails when there is none. */
export async function upload(request: UploadRequest): Promise<TransferAnswer & { text: string }> {
  const { url, method = "POST", headers = {}, body, timeout, signal } = request;
  const { onProgress, progressInterval = 0 } = request;
  const isForm = typeof body !== "string";
  const content = isForm ? await formOf(body) : await files.uploadBody(body, "file", BINARY);

  return new Promise((resolve, reject) => {
    const xhr = new XMLHttpRequest();
    const abort = () => xhr.abort();
    const fail = (message: string) => () => reject(new Error(message));
    xhr.open(method, url);
    xhr.timeout = timeout;
    // The transport itself names the boundary of a form.
    const sent = isForm ? headers : { "Content-Type": BINARY, ...headers };
    for (const [name, value] of Object.entries(sent)) {
      if (!isForm || name.toLowerCase() !== "content-type") xhr.setRequestHeader(name, value);
    }
    if (onProgress) {
      let reported = Number.NEGATIVE_INFINITY;
      xhr.upload.onprogress = ({ loaded, total }) => {
        if (Date.now() - reported < progressInterval) return;
        reported = Date.now();
        onProgress(loaded, total);
      };
    }
    xhr.onload = () =>
      resolve({
        status: xhr.status,
        headers: headersOf(xhr.getAllResponseHeaders() ?? ""),
        text: xhr.responseText,
      });
    xhr.onerror = fail(BROKEN);
    xhr.ontimeout = fail(TIMED_OUT);
    xhr.onabort = fail(CANCELLED);
    xhr.onloadend = () => signal?.removeEventListener("abort", abort);
    signal?.addEventListener("abort", abort);
    if (signal?.aborted) reject(new Error(CANCELLED));
    else xhr.send(content as FormData);
  });
}

async function formOf(parts: FormPart[]): Promise<FormData> {
  const form = new FormData();
  for (const part of parts) {
    const value =
      "file" in part ? await files.uploadBody(part.file, part.fileName, part.type) : part.value;
    form.append(part.name, value as string);
  }
  return form;
}

function headersOf(text: string): Record<string, string> {
  const pairs = text.split(/\r?\n/).flatMap((line) => {
    const colon = line.indexOf(":");
    return colon > 0 ? [[line.slice(0, colon).toLowerCase(), line.slice(colon + 1).trim()]] : [];
  });
  return Object.fromEntries(pairs);
}

/** Writes an answer straight into a file. When the transfer breaks off, no file stays behind. */
export async function download(request: DownloadRequest): Promise<TransferAnswer> {
  const { url, method = "GET", headers = {}, body, to, timeout, signal, redirect } = request;
  const exchange = new AbortController();
  const abort = () => exchange.abort();
  let timedOut = false;
  const timer = setTimeout(() => {
    timedOut = true;
    abort();
  }, timeout);
  signal?.addEventListener("abort", abort);
  if (signal?.aborted) abort();
  try {
    const answer = await streamFetch(url, {
      method,
      headers,
      signal: exchange.signal,
      ...(body !== undefined && { body }),
      ...(redirect && { redirect }),
    });
    await save(answer.body, to, request.onProgress);
    const answered: Record<string, string> = {};
    answer.headers.forEach((value, name) => {
      answered[name.toLowerCase()] = value;
    });
    return { status: answer.status, headers: answered };
  } catch {
    await files.remove(to).catch(() => {});
    if (signal?.aborted) throw new Error(CANCELLED);
    throw new Error(timedOut ? TIMED_OUT : BROKEN);
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener("abort", abort);
  }
}

async function save(
  body: Awaited<ReturnType<typeof streamFetch>>["body"],
  to: string,
  onProgress?: (received: number) => void,
): Promise<void> {
  const writer = files.openWriter(to);
  try {
    const reader = body?.getReader();
    let received = 0;
    for (;;) {
      const { done, value } = (await reader?.read()) ?? { done: true };
      if (done || !value) break;
      writer.write(value);
      received += value.byteLength;
      onProgress?.(received);
    }
  } finally {
    writer.close();
  }
}
