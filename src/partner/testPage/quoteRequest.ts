import { randomBytes } from "@/core/platform/random";

export const START_FORM = {
  originName: "深圳市",
  /** The city's administrative division code (GB/T 2260). */
  originCode: "440300",
  destinationName: "北京市",
  destinationCode: "110100",
  /** In ten thousands of yuan. */
  vehicleValue: "20",
  transportDate: "",
  modelStatus: "1",
  drivingStatus: "1",
  transportMode: "CARRIER",
};

export type QuoteForm = typeof START_FORM;

const city = (name: string, code: string) => ({ cityName: name.trim(), cityCode: code.trim() });

/** Throws for a form that Pelmar couldn't price. Pelmar itself checks the date. */
export function quoteRequestOf(form: QuoteForm) {
  const origin = city(form.originName, form.originCode);
  const destination = city(form.destinationName, form.destinationCode);
  const vehicleValue = form.vehicleValue.trim();
  const transportDate = form.transportDate.trim();
  const hasCities = [origin, destination].every(
    ({ cityName, cityCode }) => cityName !== "" && /^\d{6}$/.test(cityCode),
  );
  if (!hasCities || !/^\d{1,9}(\.\d{1,2})?$/.test(vehicleValue)) {
    throw new Error("请填写起讫城市、6 位区划代码和车辆保额");
  }
  return {
    origin,
    destination,
    vehicle: { modelStatus: form.modelStatus, drivingStatus: form.drivingStatus, vehicleValue },
    ...(transportDate && { transportDate }),
    transportPlans: [{ transportMode: form.transportMode, handoverMode: "SELF_SELF" }],
  };
}

/** The last request that was sent, as JSON, and the id that it went under. */
export interface AskedQuote {
  input: string;
  id: string;
}

/** An unchanged request keeps its id, so that Pelmar recognises a repeat after a lost answer. */
export function identifyQuote(request: object, last?: AskedQuote, now = Date.now()): AskedQuote {
  const input = JSON.stringify(request);
  if (input === last?.input) return last;
  const chance = Array.from(randomBytes(8), (byte) => (byte % 36).toString(36)).join("");
  return { input, id: `QR-${now}-${chance}` };
}
