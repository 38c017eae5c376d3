import { type Deadline, openDeadline } from "../async/deadline";
import { logFailure } from "../log/failure";
import { Log2File } from "../log/recorder";
import { sanitizeLogText } from "../log/redact";
import { fetchAddress } from "./fetchAddress";
import { files } from "./files";
import { streamFetch } from "./streamFetch";

// Transfers whole files, bypassing the HTTP client and its hooks.

export type FormPart =
  { name: string; value: string } | { name: string; file: string; fileName: string; type: string };

interface Transfer {
  url: string;
  headers?: Record<string, string>;
  /** Milliseconds without a byte moving: a large file on a slow line takes as long as it takes. */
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
  /** Where the answer's body is saved, whatever its status. */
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

const FAILURES = {
  cancelled: "cancel request",
  timeout: "网络不给力，请重试",
  network: "网络连接错误",
  file: "文件保存失败",
};

/** A transfer without a complete answer. "file": the phone couldn't save the data. */
export class TransferFailure extends Error {
  constructor(
    readonly reason: keyof typeof FAILURES,
    cause?: unknown,
  ) {
    super(FAILURES[reason], { cause });
  }
}

const failureOf = ({ reason }: Deadline, cause?: unknown) =>
  new TransferFailure(reason ?? "network", cause);

/** Completes with any answer of the server; fails when there is none. */
export const upload = (request: UploadRequest) => logged("upload", request.url, sendFile(request));

/** Writes an answer straight into a file. When the transfer breaks off, no file stays behind. */
export const download = (request: DownloadRequest) =>
  logged("download", request.url, fetchFile(request));

/** The type also tells a Wi-Fi's login page from the file that was asked for. */
async function logged<Answer extends TransferAnswer>(
  what: string,
  url: string,
  transfer: Promise<Answer>,
): Promise<Answer> {
  const place = `${what} ${sanitizeLogText(url.replace(/[?#].*/s, ""))}`;
  try {
    const answer = await transfer;
    Log2File(`${place}: ${answer.status} ${answer.headers["content-type"] ?? ""}`);
    return answer;
  } catch (error) {
    const { reason = "failed", cause = error } = error as Partial<TransferFailure>;
    logFailure(`${place}: ${reason}`, cause);
    throw error;
  }
}

async function sendFile(request: UploadRequest): Promise<TransferAnswer & { text: string }> {
  const { url, method = "POST", headers = {}, body, timeout, signal } = request;
  const report = progressReport(request);
  const isForm = typeof body !== "string";
  const content = isForm ? await formOf(body) : await files.uploadBody(body, "file", BINARY);

  const deadline = openDeadline(timeout, signal);
  try {
    return await new Promise((resolve, reject) => {
      const xhr = new XMLHttpRequest();
      const fail = () => reject(failureOf(deadline));
      xhr.open(method, fetchAddress(url));
      for (const [name, value] of headersToSend(headers, isForm)) xhr.setRequestHeader(name, value);
      xhr.upload.onprogress = ({ loaded, total }) => {
        deadline.renew();
        report(loaded, total);
      };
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

/** A bare file has exactly one type; for a form the transport itself names type and boundary. */
function headersToSend(headers: Record<string, string>, isForm: boolean): [string, string][] {
  const given = Object.entries(headers);
  const isType = ([name]: [string, string]) => name.toLowerCase() === "content-type";
  const others = given.filter((header) => !isType(header));
  return isForm ? others : [given.findLast(isType) ?? ["Content-Type", BINARY], ...others];
}

function progressReport({ progressInterval = 0, onProgress }: UploadRequest | DownloadRequest) {
  let reported = Number.NEGATIVE_INFINITY;
  return (moved: number, total: number) => {
    if (!onProgress || Date.now() - reported < progressInterval) return;
    reported = Date.now();
    onProgress(moved, total);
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

async function fetchFile(request: DownloadRequest): Promise<TransferAnswer> {
  const { url, method = "GET", headers = {}, body, to, timeout, signal, redirect } = request;
  const deadline = openDeadline(timeout, signal);
  try {
    const answer = await streamFetch(fetchAddress(url), {
      method,
      headers,
      signal: deadline.signal,
      ...(body !== undefined && { body }),
      ...(redirect && { redirect }),
    });
    const total = Number(answer.headers.get("content-length")) || 0;
    const report = progressReport(request);
    const received = await save(answer.body, to, (loaded) => {
      deadline.renew();
      report(loaded, total);
    });
    // The phone's stream ends without an error when the connection is cut. The length of an
    // encoded answer says nothing about the bytes that come out of it.
    const isEncoded = (answer.headers.get("content-encoding") || "identity") !== "identity";
    if (!isEncoded && received < total) throw new Error(`${received} of ${total} bytes came`);
    const answered: Record<string, string> = {};
    answer.headers.forEach((value, name) => {
      answered[name.toLowerCase()] = value;
    });
    return { status: answer.status, headers: answered };
  } catch (error) {
    await files.remove(to).catch(() => {});
    throw error instanceof TransferFailure ? error : failureOf(deadline, error);
  } finally {
    deadline.close();
  }
}

/** Gives the number of bytes written. */
async function save(
  body: Awaited<ReturnType<typeof streamFetch>>["body"],
  to: string,
  onProgress: (received: number) => void,
): Promise<number> {
  const reader = body?.getReader();
  const onDisk = <T>(step: () => T): T => {
    try {
      return step();
    } catch (error) {
      // Else the rest would still come over the network, for nothing.
      reader?.cancel().catch(() => {});
      throw new TransferFailure("file", error);
    }
  };
  const writer = onDisk(() => files.openWriter(to));
  try {
    let received = 0;
    for (;;) {
      const { done, value } = (await reader?.read()) ?? { done: true };
      if (done || !value) return received;
      onDisk(() => writer.write(value));
      received += value.byteLength;
      onProgress(received);
    }
  } finally {
    onDisk(() => writer.close());
  }
}
