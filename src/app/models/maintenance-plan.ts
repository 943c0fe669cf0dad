/** A named group of things that are to be done in the condo again and again. */
export interface MaintenancePlan {
  _id: string;
  name?: string;
  description?: string;
}
