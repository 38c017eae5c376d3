import forge from "node-forge";
import { randomBytes, randomUUID } from "../platform/random";
import { settings } from "../settings/settings";
import type { Fields } from "./clientSettings";
import { type Envelope, JxError, NetErrorType } from "./errors";

type Post = (url: string, params: object) => Promise<Envelope>;

// The phone has no `crypto` of its own, and without one the library's random numbers are weak.
Object.assign(forge.random, {
  seedFileSync: (count: number) => forge.util.binary.raw.encode(randomBytes(count)),
});

/** AES in ECB mode over byte strings, as the gateway wants it; ciphertexts travel in Base64. */
function aesEncrypt(text: string, key: string): string {
  const cipher = forge.cipher.createCipher("AES-ECB", key);
  cipher.start({});
  cipher.update(forge.util.createBuffer(forge.util.encodeUtf8(text)));
  cipher.finish();
  return forge.util.encode64(cipher.output.getBytes());
}

function aesDecrypt(base64: string, key: string): string {
  const cipher = forge.cipher.createDecipher("AES-ECB", key);
  cipher.start({});
  cipher.update(forge.util.createBuffer(forge.util.decode64(base64)));
  if (!cipher.finish()) throw new Error("wrong key or damaged text");
  return cipher.output.getBytes();
}

/**
 * Proves to the gateway that a request comes from the app, and reads its encrypted answers. The
 * session key is agreed once, wrapped by the gateway's public key, and kept until the app ends.
 */
export class EncryptSvc {
  private static instance?: EncryptSvc;
  /** A byte string; empty until the key is agreed. */
  private mykey = "";
  private keyVer = "";
  private handshake: Promise<void> | undefined;

  constructor(private readonly post: Post) {}

  static getInstance(post: Post): EncryptSvc {
    EncryptSvc.instance ??= new EncryptSvc(post);
    return EncryptSvc.instance;
  }

  /** The parameters with the token that this one request needs. */
  async encrypt(params: Fields): Promise<Fields> {
    const time = await this.ask<{ val: unknown; isProd: boolean }>("tq-gateway-getTimeStamp");
    const val = String(time.val);
    // Requests that start together share one key: with two, one answer couldn't be read.
    this.handshake ??= this.agreeOnKey(val, time.isProd);
    try {
      await this.handshake;
    } catch (error) {
      this.handshake = undefined;
      throw error;
    }
    return { ...params, _sec_keyVer: this.keyVer, _sec_token: aesEncrypt(val, this.mykey) };
  }

  decryptRes(answer: Envelope): Envelope {
    const { val } = answer.data as { val: string };
    return { data: JSON.parse(this.decrypt(val)) };
  }

  decrypt(base64: string): string {
    return forge.util.decodeUtf8(aesDecrypt(base64, this.mykey));
  }

  getPublicKey(isProd: boolean): string {
    return settings.gatewayPublicKeys[isProd ? "production" : "test"];
  }

  private async agreeOnKey(val: string, isProd: boolean): Promise<void> {
    const randomKey = randomUUID().slice(0, 16);
    const answer = await this.ask<{ key: string; keyVer: string }>(
      "tq-gateway-security-getAuthKey",
      {
        pubKeyType: "appAuth",
        authcode: this.rsaEncrypt(val, isProd),
        token: this.rsaEncrypt(randomKey, isProd),
        pubKeyVer: "V3",
      },
    );
    this.mykey = aesDecrypt(answer.key, randomKey);
    this.keyVer = answer.keyVer;
  }

  /** Nothing goes out unprotected: without a usable public key the request fails. */
  private rsaEncrypt(text: string, isProd: boolean): string {
    try {
      const key = forge.pki.publicKeyFromPem(this.getPublicKey(isProd));
      return forge.util.encode64(key.encrypt(text, "RSAES-PKCS1-V1_5"));
    } catch {
      throw new JxError("安全验证失败", { type: NetErrorType.requestSettingError });
    }
  }

  private async ask<T>(apiKey: string, fields: object = {}): Promise<T> {
    const answer = await this.post("/api.do", { apiKey, ...fields });
    return answer.data as T;
  }
}
