/**
 * Lays the values end to end, each in `size` bytes with the lowest byte first, so `uint16(1, 8)`
 * gives 01 00 08 00.
 */
function packed(size: number, values: number[]): Buffer {
  const bytes = Buffer.alloc(size * values.length);
  for (const [index, value] of values.entries()) bytes.writeUIntLE(value, index * size, size);
  return bytes;
}

export const uint16 = (...values: number[]): Buffer => packed(2, values);
export const uint32 = (...values: number[]): Buffer => packed(4, values);
