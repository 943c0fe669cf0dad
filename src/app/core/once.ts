/**
 * Marks the calls with which a form or a conversation creates something. Whoever sends the same again, because the answer
 * got lost, means the same record: the service knows it by its mark.
 */
export class Once {
  private readonly marks = new Map<string, string>();

  /** Stands behind the address of the call. */
  queryFor(body: object): string {
    const text = JSON.stringify(body);
    const mark = this.marks.get(text) ?? Math.random().toString(36).slice(2);
    this.marks.set(text, mark);
    return `?once=${mark}`;
  }

  /** Where one can go on after an answer: the same again is another record. */
  answered(body: object): void {
    this.marks.delete(JSON.stringify(body));
  }
}
