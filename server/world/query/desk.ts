import { randomUUID } from "node:crypto";
import type { Fields } from "../../call";
import { garmentPng } from "../../samples/png";
import { worldPart } from "../part";
import type { World } from "../world";
import { ordersInScope } from "./figures";
import { type MakeReport, type ReportContent, SAMPLE_REPORTS } from "./sampleReports";

/** A file as an answer announces it. */
export interface Resource {
  resourceRef: string;
  fileName: string;
  mimeType: string;
  sizeBytes: number;
}

export interface ReportVersion extends ReportContent {
  resourceRef: string;
  sealedAt: number;
}

export interface Report {
  resourceRef: string;
  title: string;
  make: MakeReport;
  /** Oldest first. */
  versions: ReportVersion[];
}

/** A question, an update or an export. */
export interface QueryRequest {
  requestRef: string;
  /** What was asked; a repeat of the id must have the same content. */
  content: string;
  arrivedAt: number;
  /** Does the work and returns the answer; undefined once it has run. */
  run?: () => Fields;
  /** Absent while it is under way. */
  outcome?: Fields;
}

/** All that the data query keeps for one employee. */
export interface QueryDesk {
  staffId: number;
  /** The same in every session: the phone restores only requests of the current context. */
  contextRef: string;
  /** Milliseconds from a request's arrival to its end; it is "running" after a third of them. */
  takes: number;
  /** By `requestId`. */
  requests: Map<string, QueryRequest>;
  reports: Report[];
  albums: { resourceRef: string; title: string; resources: Resource[] }[];
  files: Map<string, { fileName: string; data: Buffer }>;
}

export const newRef = (kind: string) => `${kind}:${randomUUID()}`;

export function keepFile(desk: QueryDesk, fileName: string, mimeType: string, data: Buffer) {
  const resourceRef = newRef("file");
  desk.files.set(resourceRef, { fileName, data });
  return { resourceRef, fileName, mimeType, sizeBytes: data.length } satisfies Resource;
}

export function addVersion(world: World, desk: QueryDesk, report: Report): ReportVersion {
  const content = report.make(world, ordersInScope(world, desk.staffId));
  const version = { ...content, resourceRef: newRef("version"), sealedAt: world.now() };
  report.versions.push(version);
  return version;
}

export function saveReport(world: World, desk: QueryDesk, title: string, make: MakeReport): Report {
  const report = { resourceRef: newRef("report"), title, make, versions: [] };
  addVersion(world, desk, report);
  desk.reports.push(report);
  return report;
}

const NEW_STYLES = [
  { name: "碎花连衣裙", garment: "dress", colour: "#d9738c" },
  { name: "纯棉衬衫", garment: "shirt", colour: "#6f9bd1" },
  { name: "直筒牛仔裤", garment: "trousers", colour: "#3f5c85" },
] as const;

function sampleDesk(world: World, staffId: number): QueryDesk {
  const desk: QueryDesk = {
    staffId,
    contextRef: `context:${staffId}`,
    takes: 3000,
    requests: new Map(),
    reports: [],
    albums: [],
    files: new Map(),
  };
  for (const [title, make] of Object.entries(SAMPLE_REPORTS)) saveReport(world, desk, title, make);
  const resources = NEW_STYLES.map(({ name, ...look }) =>
    keepFile(desk, `${name}.png`, "image/png", garmentPng({ width: 240, height: 320, ...look })),
  );
  desk.albums.push({ resourceRef: newRef("album"), title: "本季新款图片", resources });
  return desk;
}

const desksOf = worldPart(() => new Map<number, QueryDesk>());

/** The employee's desk. First runs the requests that are due by the server's clock. */
export function queryDeskOf(world: World, staffId: number): QueryDesk {
  const desk = desksOf(world).get(staffId) ?? sampleDesk(world, staffId);
  desksOf(world).set(staffId, desk);
  for (const request of desk.requests.values()) {
    if (!request.run || world.now() < request.arrivedAt + desk.takes) continue;
    request.outcome = { state: "succeeded", ...request.run() };
    request.run = undefined;
  }
  return desk;
}
