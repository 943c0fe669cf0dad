import { Entity, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { live } from './live';
import { User } from './user';

export type VehicleType = 'CAR' | 'TRUCK' | 'MOTORCYCLE' | 'BICYCLE';

/** Names of icons. */
export const VEHICLE_ICONS: Readonly<Record<VehicleType, string>> = {
  CAR: 'car-outline',
  TRUCK: 'truck',
  MOTORCYCLE: 'motorcycle',
  BICYCLE: 'bicycle-outline',
};

export class Vehicle extends Entity {
  static readonly TYPES = { CAR: 'CAR', TRUCK: 'TRUCK', MOTORCYCLE: 'MOTORCYCLE', BICYCLE: 'BICYCLE' } as const;
  static readonly TYPES_LABEL: Readonly<Record<VehicleType, string>> = {
    CAR: 'Carro',
    TRUCK: 'Caminhão',
    MOTORCYCLE: 'Moto',
    BICYCLE: 'Bicicleta',
  };

  plate = '';
  /** Names a vehicle without a plate. */
  chassis = '';
  model = '';
  type: VehicleType = 'CAR';
  brand = '';
  color = '';
  pictures: File[] = [];
  user: User | null = null;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'plate', 'chassis', 'model', 'type', 'brand', 'color');
      this.pictures = listOf(File, data.pictures);
      this.user = reference(User, data.user);
    }
    return live(this);
  }

  get typeLabel(): string | undefined {
    return Vehicle.TYPES_LABEL[this.type];
  }

  createBackObject() {
    return {
      plate: this.plate,
      chassis: this.chassis,
      model: this.model,
      type: this.type,
      brand: this.brand,
      color: this.color,
      pictures: this.pictures.map((picture) => picture.id),
      user: this.user?._id || this.user,
    };
  }
}
