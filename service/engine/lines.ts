/** The connections that people keep open, such as one for each device. One too many closes the oldest. */
export class Lines<T> {
  private readonly open = new Map<string, Set<T>>();

  constructor(
    private readonly most: number,
    private readonly cut: (line: T) => void,
  ) {}

  of(person: string): T[] {
    return [...(this.open.get(person) ?? [])];
  }

  people(): string[] {
    return [...this.open.keys()];
  }

  has(person: string): boolean {
    return this.open.has(person);
  }

  add(person: string, line: T): void {
    const own = this.open.get(person) ?? new Set<T>();
    this.open.set(person, own.add(line));
    if (own.size <= this.most) return;
    const oldest = own.values().next().value!;
    own.delete(oldest);
    this.cut(oldest);
  }

  remove(person: string, line: T): void {
    const own = this.open.get(person);
    own?.delete(line);
    if (own?.size === 0) this.open.delete(person);
  }

  /** Closes all connections of the person, or everybody's. */
  end(person?: string): void {
    for (const one of person === undefined ? this.people() : [person]) this.of(one).forEach(this.cut);
  }
}
