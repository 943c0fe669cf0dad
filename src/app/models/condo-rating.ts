import { File } from './file';

/** A place of the condo that its people rate, item by item. */
export interface CondoRatingLocal {
  _id: string;
  title: string;
  description: string;
  items: string[];
  /** The mean of all ratings, and how many they are. */
  rating: number;
  totalOfRatings: number;
}

/** What somebody thinks of a place: a mark from 1 to 5 for each of its items, as they were then. */
export interface CondoRating {
  _id: string;
  createdAt: string;
  createdBy?: { firstName: string; lastName: string; picture?: File };
  residence?: { identification: string };
  description?: string;
  ratings: { item: string; rating: number }[];
  /** The mean of the marks; a place without items gets none. */
  finalRating?: number;
}
