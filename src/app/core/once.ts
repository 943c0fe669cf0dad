/**
 * Marks the calls with which one form creates something. Whoever sends the same again, because the answer got lost, means
 * the same record: the service knows it by its mark.
 */
export class Once {
  private sent = '';
  private mark = '';

  /** Stands behind the address of the call. */
  queryFor(body: object): string {
    const text = JSON.stringify(body);
    if (text !== this.sent) {
      this.sent = text;
      this.mark = Math.random().toString(36).slice(2);
    }
    return `?once=${this.mark}`;
  }

  /** For a form that stays open after an answer: the same again is another record. */
  answered(): void {
    this.sent = '';
  }
}
