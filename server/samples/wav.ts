import { uint16, uint32 } from "./littleEndian";

const RATE = 8000;
const PLAIN_SAMPLES = 1;

/** A soft tone on one channel, a byte for each sample: 8 kB a second. */
export function toneWav(seconds: number, hertz = 400): Buffer {
  const period = Buffer.alloc(Math.round(RATE / hertz)).map(
    (_, at, { length }) => 128 + 40 * Math.sin((2 * Math.PI * at) / length),
  );
  // A chunk of this format has an even length.
  const samples = Buffer.alloc(2 * Math.round((seconds * RATE) / 2), period);
  const content = Buffer.concat([
    Buffer.from("WAVEfmt "),
    uint32(16),
    uint16(PLAIN_SAMPLES, 1),
    uint32(RATE, RATE),
    uint16(1, 8),
    Buffer.from("data"),
    uint32(samples.length),
    samples,
  ]);
  return Buffer.concat([Buffer.from("RIFF"), uint32(content.length), content]);
}
