/*
 * Answers free-text questions and named operations on a staff member's reports and albums. Plain
 * reads reply at once. Questions, report updates and exports go through `admit`, which stores a
 * request with a `run` function on the desk and returns its reference and state. The work itself
 * happens later, when a call opens the desk and the request is due. The phone follows a request
 * through `status` and fetches files through `resource`.
 */
import { dateTimeOf } from "../businessTime";
import {
  type Call,
  count,
  type Fields,
  type Handlers,
  isFields,
  Malformed,
  Refusal,
  text,
} from "../call";
import { file } from "../reply";
import { company } from "../world/people";
import { answerTo, exportOf } from "../world/query/answers";
import {
  addVersion,
  newRef,
  type QueryDesk,
  type QueryRequest,
  queryDeskOf,
} from "../world/query/desk";

const PATH = "/api/workphone/quillon-query";
const FORMATS = ["xlsx", "pdf"];

/** The data query's refusals have their `errorCode` inside `data`. */
const refusal = (errorCode: string) => new Refusal("查数请求未被接受", { data: { errorCode } });

/**
 * The desk belongs to the staff member, not to the phone. A demo session may name a different
 * phone, but still has to send the header.
 */
function deskOf({ world, session, headers }: Call): QueryDesk {
  const phoneSn = text(headers, "x-phone-sn");
  if (phoneSn !== session.phoneSn && !session.isDemo) throw refusal("SESSION_INVALID");
  return queryDeskOf(world, session.staff.staffId);
}

/**
 * Needed for questions, operations and a `status` call by request id. The id is required even for
 * plain reads such as `report.list`, and its letters must be lower case.
 */
function deskInContext(call: Call): QueryDesk {
  const desk = deskOf(call);
  if (text(call.body, "contextRef") !== desk.contextRef) throw refusal("SCOPE_MISMATCH");
  if (!/^[\da-f]{32}$/.test(text(call.body, "requestId"))) {
    throw new Malformed("requestId: 32 hexadecimal digits expected");
  }
  return desk;
}

const parametersOf = ({ parameters }: Fields): Fields => (isFields(parameters) ? parameters : {});

function resultOf(call: Call, request: QueryRequest): Fields {
  // `deskOf` first runs all requests that are due, perhaps this one too.
  const { takes } = deskOf(call);
  // With `takes` at 9000, a request is "accepted" for the first 3000 and "running" after that. The
  // outcome is spread last, so a `state` in it replaces this one.
  const state = call.world.now() - request.arrivedAt < takes / 3 ? "accepted" : "running";
  return { requestRef: request.requestRef, state, ...request.outcome };
}

/** The state of the request with the body's id. `fate` only applies if the id is new. */
function admit(call: Call, body: Fields, fate: Pick<QueryRequest, "run" | "outcome">): Fields {
  const { requests } = deskInContext(call);
  const id = text(body, "requestId");
  const { operation, conversationRef, resourceRef, parameters } = body;
  // This text decides whether two requests are the same. In an array, JSON writes undefined as
  // null, so a missing field equals a null one, but the order of keys inside `parameters` counts.
  const content = JSON.stringify([operation, body.text, conversationRef, resourceRef, parameters]);
  const arrivedAt = call.world.now();
  const request = requests.get(id) ?? {
    requestRef: newRef("request"),
    content,
    arrivedAt,
    ...fate,
  };
  // A new request always passes, as it was just given this content. So only a known id can
  // conflict: it may be sent again, but not reused for other work.
  if (request.content !== content) throw refusal("REQUEST_CONFLICT");
  requests.set(id, request);
  return resultOf(call, request);
}

/** Finds a version by its own reference, or the newest version by the report's reference. */
function reportOf({ reports }: QueryDesk, body: Fields) {
  const ref = text(body, "resourceRef");
  for (const report of reports) {
    const { versions, resourceRef } = report;
    const version = versions.findLast((one) => ref === resourceRef || ref === one.resourceRef);
    if (version) return { report, version };
  }
  throw refusal("RESOURCE_NOT_FOUND");
}

const listed = ({ resourceRef, title }: { resourceRef: string; title: string }) => ({
  resourceRef,
  title,
});

const OPERATIONS: Record<string, (desk: QueryDesk, call: Call) => Fields> = {
  "report.list"({ reports }, { body }) {
    const parameters = parametersOf(body);
    // The cursor is the index of the next report, sent as a string. With 45 reports and a limit of
    // 20, the pages start at 0, 20 and 40.
    const start = Number(parameters.cursor ?? 0);
    const end = start + count(parameters, "limit", 20);
    const next_cursor = end < reports.length ? String(end) : "";
    return { data: { items: reports.slice(start, end).map(listed), next_cursor } };
  },

  "report.current_bundle": (desk, { body }) => ({
    data: { bundle: reportOf(desk, body).version.bundle },
  }),

  "report.history"(desk, { body }) {
    // Version numbers come from the position, so `versions` must stay oldest first, and the
    // reversal has to follow the numbering. It reverses the new array from `map`, not the stored
    // one. The fixed offset relies on `dateTimeOf` giving the time of that zone.
    const versions = reportOf(desk, body).report.versions.map((version, index) => ({
      resourceRef: version.resourceRef,
      version_no: index + 1,
      sealed_at: `${dateTimeOf(version.sealedAt).replace(" ", "T")}+08:00`,
    }));
    return { data: { versions: versions.reverse() } };
  },

  "report.query"(desk, call) {
    const { report } = reportOf(desk, call.body);
    // The report is looked up now, but its version count is read when this runs, after
    // `addVersion`.
    const run = () => {
      addVersion(call.world, desk, report);
      const text = `**${report.title}**已更新为版本 ${report.versions.length}。`;
      return { text, reportRef: report.resourceRef };
    };
    return admit(call, call.body, { run });
  },

  "report.export"(desk, call) {
    // The version is chosen when the request arrives, so a version added before the export runs
    // doesn't change what is exported.
    const { report, version } = reportOf(desk, call.body);
    const format = text(parametersOf(call.body), "format");
    if (!FORMATS.includes(format)) throw new Malformed("format: xlsx or pdf expected");
    const run = () => ({ resources: [exportOf(desk, report.title, version, format)] });
    return admit(call, call.body, { run });
  },

  "album.list": ({ albums }, { body }) => ({
    data: { albums: albums.slice(0, count(parametersOf(body), "limit", 20)).map(listed) },
  }),

  "album.get"({ albums }, { body }) {
    const album = albums.find(({ resourceRef }) => resourceRef === text(body, "resourceRef"));
    if (!album) throw refusal("RESOURCE_NOT_FOUND");
    return { data: { title: album.title }, resources: album.resources };
  },
};

/** The data query. */
export const query: Handlers = {
  [`${PATH}/context`]: (call) => ({
    contextRef: deskOf(call).contextRef,
    assistantMode: "sample",
    scope: {
      enterpriseName: company.name,
      accountSetName: "批发主账套",
      staffName: call.session.staff.name,
    },
    capabilities: ["ask", ...Object.keys(OPERATIONS)],
    exportFormats: FORMATS,
  }),

  [`${PATH}/ask`](call) {
    const { world, body } = call;
    if ("operation" in body) throw new Malformed("operation: not part of a question");
    const desk = deskInContext(call);
    const question = text(body, "text");
    // With "ask" as the operation, a question's content differs from that of any named operation,
    // so the two can't share a request id.
    return admit(
      call,
      { ...body, operation: "ask" },
      { run: () => answerTo(world, desk, question) },
    );
  },

  [`${PATH}/operation`](call) {
    const operation = text(call.body, "operation");
    // Checks own keys only, so an inherited name such as "toString" isn't taken for an operation.
    if (!Object.hasOwn(OPERATIONS, operation)) throw refusal("CAPABILITY_UNAVAILABLE");
    return OPERATIONS[operation]?.(deskInContext(call), call);
  },

  [`${PATH}/status`](call) {
    const { body } = call;
    if (body.requestRef === undefined) {
      // The body must repeat the original request's content, with the operation "ask" for a
      // question; otherwise `admit` reports a conflict for a known id.
      text(body, "operation");
      // An unknown request is reported as failed, and the phone may then ask again. So the request
      // mustn't run if it still arrives.
      return admit(call, body, { outcome: { state: "failed" } });
    }
    // Requests are keyed by the phone's id, so finding one by `requestRef` means going through the
    // values. Another staff member's reference is "unknown" here.
    const known = [...deskOf(call).requests.values()];
    const request = known.find(({ requestRef }) => requestRef === body.requestRef);
    return request ? resultOf(call, request) : { state: "unknown" };
  },

  [`${PATH}/resource`](call) {
    const found = deskOf(call).files.get(text(call.body, "resourceRef"));
    if (!found) throw refusal("RESOURCE_NOT_FOUND");
    // Header values can't carry Chinese characters directly, so the file name is percent-encoded
    // in the `filename*` form.
    return file(found.data, "application/octet-stream", {
      "content-disposition": `attachment; filename*=UTF-8''${encodeURIComponent(found.fileName)}`,
    });
  },
};
