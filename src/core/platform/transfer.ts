import { type Deadline, openDeadline } from "../deadline";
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
  /** Milliseconds between two reports of progress, at least. */
  progressInterval?: number;
}

export interface UploadRequest extends Transfer {
  method?: "POST" | "PUT";
  /** The path of the file that is the body, or the parts of a form in their order. */
  body: string | FormPart[];
  onProgress?: (sent: number, total: number) => void;
}

export interface DownloadRequest extends Transfer {
  method?: "GET" | "POST";
  /** The text that a POST sends. */
  body?: string;
  /** The path that gets the answer's body, whatever its status. */
  to: string;
  redirect?: "follow" | "manual";
  /** The total is 0 when the server doesn't say it. */
  onProgress?: (received: number, total: number) => void;
}

export interface TransferAnswer {
  status: number;
  /** By their names in lower case. */
  headers: Record<string, string>;
}

/** Whether the server gave what was asked for; `download` completes with any answer. */
export const isSuccess = ({ status }: Pick<TransferAnswer, "status">): boolean =>
  status >= 200 && status <= 299;

const BINARY = "application/octet-stream";

function failureOf({ reason }: Deadline): Error {
  if (reason === "cancelled") return new Error("cancel request");
  return new Error(reason === "timeout" ? "网络不给力，请重试" : "网络连接错误");
}

/** Completes with any answer of the server; fails when there is none. */
export async function upload(request: UploadRequest): Promise<TransferAnswer & { text: string }> {
  const { url, method = "POST", headers = {}, body, timeout, signal } = request;
  const { onProgress, progressInterval = 0 } = request;
  const isForm = typeof body !== "string";
  const content = isForm ? await formOf(body) : await files.uploadBody(body, "file", BINARY);

  const deadline = openDeadline(timeout, signal);
  try {
    return await new Promise((resolve, reject) => {
      const xhr = new XMLHttpRequest();
      const fail = () => reject(failureOf(deadline));
      xhr.open(method, url);
      // The transport itself names the boundary of a form.
      const sent = isForm ? headers : { "Content-Type": BINARY, ...headers };
      for (const [name, value] of Object.entries(sent)) {
        if (!isForm || name.toLowerCase() !== "content-type") xhr.setRequestHeader(name, value);
      }
      if (onProgress) xhr.upload.onprogress = reportEvery(progressInterval, onProgress);
      xhr.onload = () =>
        resolve({
          status: xhr.status,
          headers: headersOf(xhr.getAllResponseHeaders() ?? ""),
          text: xhr.responseText,
        });
      xhr.onerror = fail;
      xhr.onabort = fail;
      deadline.signal.addEventListener("abort", () => xhr.abort());
      if (deadline.signal.aborted) fail();
      else xhr.send(content as FormData);
    });
  } finally {
    deadline.close();
  }
}

function reportEvery(interval: number, report: (sent: number, total: number) => void) {
  let reported = Number.NEGATIVE_INFINITY;
  return ({ loaded, total }: { loaded: number; total: number }) => {
    if (Date.now() - reported < interval) return;
    reported = Date.now();
    report(loaded, total);
  };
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
  const deadline = openDeadline(timeout, signal);
  try {
    const answer = await streamFetch(url, {
      method,
      headers,
      signal: deadline.signal,
      ...(body !== undefined && { body }),
      ...(redirect && { redirect }),
    });
    const total = Number(answer.headers.get("content-length")) || 0;
    const report = reportEvery(request.progressInterval ?? 0, request.onProgress ?? (() => {}));
    await save(answer.body, to, (received) => report({ loaded: received, total }));
    const answered: Record<string, string> = {};
    answer.headers.forEach((value, name) => {
      answered[name.toLowerCase()] = value;
    });
    return { status: answer.status, headers: answered };
  } catch {
    await files.remove(to).catch(() => {});
    throw failureOf(deadline);
  } finally {
    deadline.close();
  }
}

async function save(
  body: Awaited<ReturnType<typeof streamFetch>>["body"],
  to: string,
  onProgress: (received: number) => void,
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
      onProgress(received);
    }
  } finally {
    writer.close();
  }
}
