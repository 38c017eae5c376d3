import type { ContactIdentity } from "../identity/contactIdentity";
import { ContactList, type ContactPage, listNeeds } from "./ContactList";

/**
 * The group chats of the current tab. Its rows stay through a refresh, also one that fails, but
 * show only while they answer the current query.
 */
export class GroupCustomersStore extends ContactList {
  protected readonly contactType = 2;

  constructor(needs = listNeeds) {
    super("bound", undefined, needs);
  }

  override get listData(): ContactIdentity[] {
    return this.isAnswered ? this.rows : [];
  }

  override get total(): number {
    return this.isAnswered ? this.snapshotTotal : 0;
  }

  protected override takePage(page: ContactPage, replace: boolean): void {
    const rows = page.rows.filter(({ wxContactId }) => wxContactId !== undefined);
    super.takePage({ ...page, rows }, replace);
  }
}
