/** An output of the condo's access hardware, which opens a gate or a door. */
export interface Actuator {
  _id: string;
  name: string;
}
