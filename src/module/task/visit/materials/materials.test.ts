/*
 * Checks the three stages of purchased materials: merging raw items into cards, saving pictures to
 * the album, and loading through the store. The first is a plain function call. The second runs
 * against a mocked download module and a simulated phone, which are set up again before each test,
 * and the third talks to a local server that is told to fail.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { prepareMomentsImageUpload, removeMomentsCachedFile } from "@/core/share/momentsMedia";
import { startLocalApp } from "@/testing/localApp";
import { addPurchase } from "@/testing/purchase";
import { PLAN_SERVICE } from "../../plan/protocol/planApi";
import { MaterialsStore } from "./MaterialsStore";
import { presentMaterials } from "./presentMaterials";
import { savePurchasedProductImages } from "./savePurchasedProductImages";

vi.mock("@/core/share/momentsMedia");

it("makes one card of a product's items, whatever they lack", () => {
  const issue = { code: "NO_SIZE", message: "缺尺码" };
  // The two "p" items must merge into one card although another product stands between them. The
  // null and the fields of the wrong kind must not throw.
  const [product, odd] = presentMaterials([
    {
      productRef: "p",
      title: " 2618 ",
      facts: ["款号：2618\r\n红色"],
      text: "2618\n款号：2618\n不易皱",
    },
    null,
    { productRef: "q", title: 7, facts: "红色", text: [], imageUrls: [3], issues: "none" },
    {
      productRef: "p",
      title: "连衣裙",
      text: "不易皱",
      imageUrls: ["a", " a", "b"],
      issues: [issue, issue],
    },
  ]);
  // The title "2618" is trimmed, and as the facts hold "款号：2618", the labelled form becomes the
  // title. The bare "2618" leaves the text because the labelled line is there too. The body drops
  // both forms but keeps the second title, "连衣裙". " a" is trimmed and so counts as a repeat of
  // "a".
  expect(product).toEqual({
    productRef: "p",
    title: "款号：2618",
    text: "款号：2618\n不易皱",
    body: "红色\n不易皱\n连衣裙",
    imageUrls: ["a", "b"],
    issues: [issue],
  });
  expect(odd).toMatchObject({ title: "", text: "", body: "", imageUrls: [], issues: [] });
});

describe("saving pictures", () => {
  const onAndroid = (apiLevel: number) =>
    workPhone.answer("Device", "info", { os: "android", apiLevel });
  const save = (urls: string[], isCurrent = () => true) =>
    savePurchasedProductImages(urls, "scope", isCurrent);

  beforeEach(() => {
    vi.clearAllMocks();
    // Level 29 is Android 10, the first that needs no storage permission, so tests reach the
    // pictures unless they set a lower level.
    onAndroid(29);
    // An address ends in the size of its picture.
    vi.mocked(prepareMomentsImageUpload).mockImplementation(async (url) => ({
      path: url,
      mime: "image/png",
      fileSize: Number(url.split("/").at(-1)),
    }));
  });

  it("fails each bad picture alone, and leaves no copy behind", async () => {
    // The first is exactly 10 × 1024 × 1024 bytes, which is still allowed, and its capital letters
    // show that the scheme's case doesn't matter. The last is one byte over.
    const urls = ["HTTPS://p/10485760", "/data/secret", "https://p/10485761"];
    expect(await save(urls)).toEqual([
      { index: 0, status: "SAVED" },
      { index: 1, status: "FAILED", message: "商品图片地址不可用" },
      { index: 2, status: "FAILED", message: "图片超过10MB，请单独处理" },
    ]);
    // The local path is refused before any download, so there is no copy of it to remove. The
    // oversized picture is downloaded first and must be removed despite its failure.
    expect(vi.mocked(removeMomentsCachedFile).mock.calls.flat()).toEqual([urls[0], urls[2]]);
  });

  it("needs the storage permission up to Android 9", async () => {
    workPhone.answer("Permissions", "request", "denied");
    expect(await save(["https://p/1"])).toHaveLength(1);
    onAndroid(28);
    await expect(save(["https://p/1"])).rejects.toThrow("请允许相册存储权限后重试");
  });

  it("stops when the login changes during a download", async () => {
    // True until the first download starts. The first picture then fails on its own, and the check
    // before the second one rejects the whole save.
    const isCurrent = () => vi.mocked(prepareMomentsImageUpload).mock.calls.length === 0;
    await expect(save(["https://p/1", "https://p/2"], isCurrent)).rejects.toThrow("图片保存已停止");
    expect(prepareMomentsImageUpload).toHaveBeenCalledOnce();
  });
});

// Columns: how many detail requests answer that the version has changed, what is altered on the
// card, and the expected error. One such answer is overcome by another try; two in a row are
// reported.
it.each([
  [1, {}, ""],
  [2, {}, "商品资料正在更新，请稍后重试"],
  [0, { customerId: 1 }, "客户归属或商品资料暂不可核实，请关闭后重试"],
  [0, { customerId: undefined }, "客户归属或商品资料暂不可核实，请关闭后重试"],
])(
  "shows only verified materials: %i changed versions, card %j",
  async (changes, change, error) => {
    const server = await startLocalApp();
    const { card } = addPurchase(server);
    const envelope = { code: -1, msg: "已变化", data: { reasonCode: "SOURCE_VERSION_CHANGED" } };
    for (let n = 0; n < changes; n += 1) server.fault(`${PLAN_SERVICE}/detail`, { envelope });
    // The change is spread last, so `customerId: undefined` really removes the customer from the
    // card.
    const store = new MaterialsStore({ ...card, ...change }, card.nodes[0]?.planTaskRef ?? "");
    await store.prepareMaterials();
    expect(store.error).toBe(error);
    expect(store.materials === undefined).toBe(error !== "");
  },
);
