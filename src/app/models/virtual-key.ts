import { Camera } from './camera';

/** The drawings of the keys, by the codes under which they are stored. */
export const KEY_ICONS = {
  male: 'man-outline',
  user: 'person-outline',
  users: 'people-outline',
  car: 'car-outline',
  motorcycle: 'motorcycle',
  truck: 'truck',
  bicycle: 'bicycle-outline',
  'shopping-cart': 'cart-outline',
} as const;

/** What opens a gate or a door from the phone. */
export interface VirtualKey {
  _id: string;
  name: string;
  /** The id of what it drives. */
  actuator: string;
  /** Shows who stands at the gate. */
  camera?: Camera | null;
  icon: keyof typeof KEY_ICONS;
  /** Whether it only works within `maxDistance` metres of its place. */
  geoLocation?: boolean;
  maxDistance?: number | '';
  latitude?: number | '';
  longitude?: number | '';
}
