/**
 * What the app uses of the library. Its published types would bring those of Node.js with them, and
 * `Buffer` would then pass the phone's type check. Bytes are passed as strings, one character each.
 */
declare module "node-forge" {
  interface ByteBuffer {
    getBytes(): string;
  }
  interface Cipher {
    start(options: object): void;
    update(bytes: ByteBuffer): void;
    finish(): boolean;
    output: ByteBuffer;
  }
  const forge: {
    random: object;
    cipher: {
      createCipher(algorithm: "AES-ECB", key: string): Cipher;
      createDecipher(algorithm: "AES-ECB", key: string): Cipher;
    };
    pki: {
      publicKeyFromPem(pem: string): { encrypt(bytes: string, scheme: "RSAES-PKCS1-V1_5"): string };
      privateKeyFromPem(pem: string): { decrypt(bytes: string): string };
    };
    util: {
      binary: { raw: { encode(bytes: Uint8Array): string } };
      createBuffer(bytes: string): ByteBuffer;
      encodeUtf8(text: string): string;
      decodeUtf8(bytes: string): string;
      encode64(bytes: string): string;
      decode64(base64: string): string;
    };
  };
  export default forge;
}
