/*
 * Seeds the keys of a condo together with the cameras and actuators that they refer to. The
 * cameras come first, and each actuator is inserted while the arguments of its key are evaluated,
 * so its id exists when the key is stored.
 */
import { actuators } from '../resources/actuators';
import { virtualKeys } from '../resources/virtual-keys';
import { seedCameras } from './cameras';

/** What opens from the phone; two keys show who stands before the gate. */
export function seedVirtualKeys(condo: string, createdBy: string): void {
  const views = seedCameras(condo, createdBy);
  const actuator = (name: string): string => actuators.insert({ condo, createdBy, name })._id;
  const key = (values: Parameters<typeof virtualKeys.insert>[0]): unknown => virtualKeys.insert({ condo, createdBy, ...values });

  key({ name: 'Portão da garagem', icon: 'car', actuator: actuator('Motor da garagem'), camera: views['garagem'] });
  key({ name: 'Entrada social', icon: 'user', actuator: actuator('Trava da entrada social'), camera: views['entrada'] });
  key({ name: 'Entrada de serviço', icon: 'truck', actuator: actuator('Trava da entrada de serviço') });
  // Only this key is bound to a place.
  const place = { geoLocation: true, maxDistance: 200, latitude: -25.4472, longitude: -49.2871 };
  key({ name: 'Salão de festas', icon: 'users', actuator: actuator('Trava do salão'), ...place });
  // An actuator that no key here opens.
  actuator('Cancela dos visitantes');
}
