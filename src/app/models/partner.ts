/** A business that is recommended to the people of all condos. */
export interface Partner {
  _id: string;
  name: string;
  /** An address. */
  logo?: string;
  tags: string[];
  url?: string;
  description?: string;
  emails: string[];
  phones: string[];
}
