/*
 * Checks redaction at its three levels: within a text, by the name of a field, and through a whole
 * record.
 */
import { describe, expect, it } from "vitest";
import {
  isSensitiveField,
  sanitizeLogText,
  sanitizeLogValue,
  sanitizeNetworkLogInfo,
} from "./redact";

describe("redaction", () => {
  // A parameter's value ends at "&", "#" or a space, and its name keeps its spelling. A signed
  // address is hidden whole, an unsigned one stays. "+86" loses its digits but not the plus; runs
  // of 12 or 13 digits that aren't a number with 86 in front stay as they are.
  it.each([
    ["query?sessionId=abc&phoneSn=S1#top", "query?sessionId=***&phoneSn=***#top"],
    ["a Mobile=138 b&customerPhone=139&page=2", "a Mobile=*** b&customerPhone=***&page=2"],
    ["看 https://cos.example/a?x=1&X-Amz-Signature=s&y=2 完", "看 *** 完"],
    ["https://cos.example/a?x=1", "https://cos.example/a?x=1"],
    ["13800001111转+8613900002222", "***转+***"],
    ["单138000011112于1767000000000", "单138000011112于1767000000000"],
  ])("of the text %s", (text, redacted) => {
    expect(sanitizeLogText(text)).toBe(redacted);
  });

  it("knows secret fields by their names", () => {
    const telling = ["session_id", "X-Token", "customer_name", "X-Phone-Sn", "phoneNumber"];
    const more = ["calleeNum", "calleeNumber", "customerPhone", "customerPhones", "headers"];
    const ofAssets = ["assetNumber", "accountNumber", "bindMobile"];
    const ofMoments = ["mediaRef", "mediaRefs", "targetRef", "targetRefs", "cid"];
    const ofCustomers = ["content", "portraitText", "detailAddress", "totalArrears", "prepaid"];
    const said = ["text", "label", "taskReason", "newProgress", "customerFeedback"];
    const written = ["serveContent", "quotedContent", "recognizedText", "voiceTranscript"];
    const ofTalks = [...said, ...written, "note", "summary", "value", "detail"];
    const all = [...telling, ...more, ...ofAssets, ...ofMoments, ...ofCustomers, ...ofTalks];
    // Comparing the missed names with an empty list makes a failure show which ones they are.
    expect(all.filter((key) => !isSensitiveField(key))).toEqual([]);
    expect(["realMobile", "searchKeyWord"].every(isSensitiveField)).toBe(true);
    // Near misses: "usermobile" is neither a listed key nor a listed ending, and "phonesnapshot"
    // only begins like "phonesn".
    expect(["user-mobile", "name", "phoneSnapshot"].filter(isSensitiveField)).toEqual([]);
  });

  it("copies a record, hides its secrets and copes with cycles", () => {
    // Listed twice below without any cycle. The second place still reads "[Circular]", since an
    // object once met is never copied again.
    const shared = { ok: 1 };
    const record: Record<string, unknown> = {
      requestHeader: { "X-Phone-Sn": "S1", Accept: "*" },
      headers: { a: 1 },
      list: [shared, shared, null, 3],
      error: new TypeError("token=t lost"),
      url: "/x?sessionId=s",
    };
    record.self = record;
    expect(sanitizeNetworkLogInfo(record)).toEqual({
      requestHeader: { "X-Phone-Sn": "***", Accept: "*" },
      headers: "***",
      list: [{ ok: 1 }, "[Circular]", null, 3],
      error: { name: "TypeError", message: "token=*** lost" },
      url: "/x?sessionId=***",
      self: "[Circular]",
    });
    // Redaction works on a copy; the caller's record must keep its values.
    expect(record.headers).toEqual({ a: 1 });
    expect(sanitizeLogValue(5)).toBe(5);
  });
});
