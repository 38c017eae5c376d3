/*
 * Prepares the pictures and texts for a customer's purchased products, then saves the pictures to
 * the album or copies the texts. `prepareMaterials` has to succeed first, since it reads the card
 * anew and fills `materials` after checking whose card it is. Saving runs product by product and
 * keeps an outcome for each picture, so a repeat tries just the missing ones. Nearly everything
 * that waits is guarded by `isCurrent`, which turns false when the store is disposed or the
 * signed-in identity changes.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { copyText } from "@/core/platform/clipboard";
import { failureText } from "@/core/reading/failureText";
import { openMomentsWechatApp } from "@/core/share/momentsShare";
import { isCurrentIdentity, presentIdentity } from "@/session/presentIdentity";
import { type AiTask, isRuleTask } from "../../aiTask";
import { readRuleCard } from "../../card/visit/ruleCard";
import { planDetail } from "../../plan/protocol/planApi";
import { reasonCodeOf } from "../../plan/protocol/planError";
import { isPurchaseFollowup } from "../../visitModel/purchaseFollowup";
import { demandIdentity } from "../purchaseIdentity";
import { readPlanActor } from "../purchaseSession";
import { type PresentedProduct, presentMaterials } from "./presentMaterials";
import {
  IMAGE_NOT_SAVED,
  type SaveOutcome,
  savePurchasedProductImages,
} from "./savePurchasedProductImages";

export interface Materials {
  products: PresentedProduct[];
  suggestedReply: string;
}

/**
 * This error is expected to pass by itself: `readVerified` answers it with one more read, and
 * `prepareMaterials` with a message of its own if it persists.
 */
const isBeingUpdated = (error: unknown) => reasonCodeOf(error) === "SOURCE_VERSION_CHANGED";

/**
 * The pictures and texts of what a card's customer has bought. They are sent to that customer, so
 * the card is read again and checked first. None of this is recorded as a contact.
 */
export class MaterialsStore {
  /** Once they are verified. */
  materials: Materials | undefined = undefined;
  saving = false;
  error = "";
  /** The product whose text was copied last. */
  copiedRef: string | undefined = undefined;

  /**
   * By `productRef`. Each outcome carries the `index` of its picture in the product's `imageUrls`.
   */
  private readonly outcomes = new Map<string, SaveOutcome[]>();
  private readonly identity = presentIdentity();
  private readonly customer;
  private isOpen = true;
  private loading = false;
  /**
   * The actor's scope, read at the first save and reused for later ones.
   */
  private scope: string | undefined;

  constructor(
    task: AiTask,
    private readonly planTaskRef: string,
  ) {
    this.customer = readRuleCard(task);
    // `autoBind` is needed: `isCurrent` is handed to other functions as a bare reference and would
    // lose `this` without it.
    makeAutoObservable<this, "identity" | "customer" | "isOpen" | "scope">(
      this,
      { materials: observableRef, identity: false, customer: false, isOpen: false, scope: false },
      { autoBind: true },
    );
  }

  async prepareMaterials(): Promise<void> {
    // A second call during a load returns at once and doesn't wait for the first. `materials` is
    // replaced on success alone, so a failed reload leaves the earlier ones in place.
    if (this.loading) return;
    this.loading = true;
    this.error = "";
    try {
      const materials = await this.readVerified();
      runInAction(() => {
        this.materials = materials;
      });
    } catch (error) {
      const fallback = "图文暂未加载成功，请重试";
      this.fail(
        isBeingUpdated(error) ? "商品资料正在更新，请稍后重试" : failureText(error, fallback),
      );
    } finally {
      runInAction(() => {
        this.loading = false;
      });
    }
  }

  /** In the order of the pictures. */
  outcomesOf({ productRef }: PresentedProduct): SaveOutcome[] {
    return this.outcomes.get(productRef) ?? [];
  }

  /** Saves the pictures that aren't in the album yet. */
  async saveImages(product: PresentedProduct): Promise<void> {
    if (this.saving || !this.isCurrent()) return;
    this.saving = true;
    this.error = "";
    const { productRef, imageUrls } = product;
    const saved = this.outcomesOf(product).filter(({ status }) => status === "SAVED");
    // With three pictures of which 0 and 2 are saved, this gives [1]. Failed pictures and those
    // never tried are treated alike.
    const missing = [...imageUrls.keys()].filter((n) => !saved.some(({ index }) => index === n));
    try {
      this.scope ??= (await readPlanActor(this.identity, this.isCurrent)).actorScope;
      const sourceScope = JSON.stringify([this.customer.wxContactId, this.customer.customerId]);
      // The key joins the actor's scope, the customer, the product and its picture addresses, so a
      // change in any of them gives another key. JSON keeps the borders between the parts, which
      // plain joining could blur.
      const scopeKey = JSON.stringify([this.scope, sourceScope, productRef, imageUrls]);
      const tried = await savePurchasedProductImages(imageUrls, scopeKey, this.isCurrent, missing);
      // Earlier successes and new results are merged by index: saved 0 and 2 with tried 1 become
      // 0, 1, 2. `outcomesOf` relies on this order.
      const all = [...saved, ...tried].sort((one, other) => one.index - other.index);
      if (this.isCurrent()) runInAction(() => this.outcomes.set(productRef, all));
    } catch (error) {
      if (this.isCurrent()) this.fail(failureText(error, IMAGE_NOT_SAVED));
    } finally {
      // Runs after failures and after closing too; otherwise `saving` would block each later
      // attempt.
      runInAction(() => {
        this.saving = false;
      });
    }
  }

  copySuggestion(): void {
    if (this.materials && this.isCurrent()) copyText(this.materials.suggestedReply);
  }

  async copyIntroduction({ productRef, text }: PresentedProduct): Promise<void> {
    if (!this.isCurrent()) return;
    // The product is marked as copied only after the copying has finished without an error.
    await copyText(text);
    runInAction(() => {
      this.copiedRef = productRef;
    });
  }

  async openWeChat(): Promise<void> {
    if (!(await openMomentsWechatApp()) && this.isCurrent()) this.fail("无法打开微信，请手动打开");
  }

  dispose(): void {
    // Running work isn't cancelled. It finds `isCurrent` false at its next check and drops its
    // result.
    this.isOpen = false;
  }

  private isCurrent(): boolean {
    return this.isOpen && isCurrentIdentity(this.identity);
  }

  private async readVerified(): Promise<Materials> {
    demandIdentity(this.isCurrent());
    const read = () => planDetail(this.identity, this.planTaskRef);
    // A sale that has just been changed has often settled by the second read.
    const { item } = await read().catch((error) => {
      if (isBeingUpdated(error) && this.isCurrent()) return read();
      throw error;
    });
    // Asked again, because the identity may have changed or the sheet closed while the card was
    // being read.
    demandIdentity(this.isCurrent());
    const card: AiTask = item?.card ?? {};
    const { wxContactId, customerId, bizData } = readRuleCard(card);
    // Both ids must be present as well as equal. Otherwise two cards that lack them would match,
    // undefined being equal to undefined.
    const isTheirs =
      !!wxContactId &&
      !!customerId &&
      wxContactId === this.customer.wxContactId &&
      customerId === this.customer.customerId;
    // The two type checks also make `purchaseFollowup.materials` readable below. Failing any one
    // condition refuses the whole set, so no part of it reaches `materials`.
    if (!isTheirs || !isRuleTask(card) || !isPurchaseFollowup(card.purchaseFollowup)) {
      throw new Error("客户归属或商品资料暂不可核实，请关闭后重试");
    }
    const products = presentMaterials(card.purchaseFollowup.materials);
    return { products, suggestedReply: bizData.suggestedReply };
  }

  private fail(message: string): void {
    this.error = message;
  }
}
