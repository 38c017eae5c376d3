import { plainTime } from "@/core/date/parse";
import { asList, fieldsOf, maybe, oneOf, record, rule, text, where } from "@/core/reading/answer";

export const TASK_REMINDER = "TASK_REMINDER";
const MAX_COMMANDS = 10;

const matching = (form: RegExp) =>
  rule((value): value is string => typeof value === "string" && form.test(value));

export const reminderId = matching(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/);
/** The server's name for one employee on one phone. */
const scopeRef = matching(/^[\da-f]{64}$/);

export const isUnexpired = ({ expiresAt }: { expiresAt: string }): boolean =>
  plainTime(expiresAt) > Date.now();

export interface TaskReminderCommand {
  reminderId: string;
  expiresAt: string;
}

const readCommands = asList(
  where(record({ type: oneOf([TASK_REMINDER]), reminderId, expiresAt: text }), isUnexpired),
);

/** Nothing for a malformed answer. Of the commands the first valid ones are taken. */
export function readPoll(answer: unknown) {
  const fields = fieldsOf(answer);
  const scope = maybe(scopeRef)(fields.scopeRef);
  if (!scope || !Array.isArray(fields.commands)) return undefined;
  const taken: TaskReminderCommand[] = readCommands(fields.commands).slice(0, MAX_COMMANDS);
  return { scopeRef: scope, taken };
}

/** The data of a notification, so that a press on another employee's reminder is recognised. */
export interface ReminderData {
  baseUrl: string;
  scopeRef: string;
  expiresAt: string;
}

/** Nothing for another kind of notification, and for a reminder whose time is over. */
export const readLiveReminder: (data: unknown) => ReminderData | undefined = maybe(
  where(
    record({ kind: oneOf([TASK_REMINDER]), baseUrl: text, scopeRef, expiresAt: text }),
    isUnexpired,
  ),
);
