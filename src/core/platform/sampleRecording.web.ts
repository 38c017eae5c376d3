/*
 * Builds a short WAV file byte by byte and writes it to the cache folder, under the same name on
 * each call.
 */
import { files } from "./files.web";
import type { PickedDocument } from "./types";

const RATE = 8000;
const SECONDS = 2;
const HEADER = 44;

/** A recording on the simulated phone: a tone of two seconds in a WAV file. */
export async function sampleRecording(): Promise<PickedDocument> {
  const samples = RATE * SECONDS;
  const data = new DataView(new ArrayBuffer(HEADER + samples));
  const text = (at: number, value: string) => {
    for (const [index, sign] of [...value].entries()) data.setUint8(at + index, sign.charCodeAt(0));
  };
  text(0, "RIFF");
  // Counts all that follows the first 8 bytes: 36 + 16000 = 16036. WAV numbers are little-endian,
  // hence true.
  data.setUint32(4, HEADER - 8 + samples, true);
  text(8, "WAVEfmt ");
  data.setUint32(16, 16, true);
  // PCM on one channel, a byte per sample.
  data.setUint16(20, 1, true);
  data.setUint16(22, 1, true);
  data.setUint32(24, RATE, true);
  // Bytes per second, equal to the rate because a sample is one byte.
  data.setUint32(28, RATE, true);
  data.setUint16(32, 1, true);
  data.setUint16(34, 8, true);
  text(36, "data");
  data.setUint32(40, samples, true);
  for (let at = 0; at < samples; at += 1) {
    // Samples of 8 bits are unsigned with silence at 128, so the tone swings between 68 and 188.
    data.setUint8(HEADER + at, 128 + 60 * Math.sin((2 * Math.PI * 440 * at) / RATE));
  }
  const name = "客户录音.wav";
  const uri = `${files.cacheFolder()}/${name}`;
  const writer = files.openWriter(uri);
  writer.write(new Uint8Array(data.buffer));
  writer.close();
  return { uri, name };
}
