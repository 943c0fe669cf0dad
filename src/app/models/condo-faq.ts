/** A question that the people of a condo often ask, with the answer of its management. */
export interface CondoFaq {
  _id: string;
  question: string;
  answer: string;
}
