/** One of the condo's cameras. Phones ask it for pictures themselves, so its sign-in comes along: it is kept nowhere and shown nowhere. */
export interface Camera {
  _id: string;
  name: string;
  /** Answers with the present picture. */
  snapshotUrl: string;
  /** The maker, which decides how the camera wants to be asked. */
  manufacturer?: string;
  user?: string;
  password?: string;
}
