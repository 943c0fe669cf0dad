import { code, ref, text } from '../engine/fields';
import { Collection } from './collection';
import { ofHousehold } from './residences';

/** What opens the condo's doors and gates. */
export const DEVICES = {
  RF: 'Controle remoto',
  TA: 'Tag RFID Ativo',
  CT: 'Cartão ou chaveiro',
  BM: 'Biometria',
  TP: 'Tag passivo (veícular)',
  SN: 'Senha',
  QR: 'QR Code',
  CARD: 'Cartão',
  FACIAL: 'Reconhecimento facial',
};
export type Device = keyof typeof DEVICES;
export const deviceType = () => code(Object.keys(DEVICES) as Device[]);

/** What the access hardware and the panic button have reported. */
export const hardwareEvents = new Collection(
  'hardwareEvents',
  {
    condo: ref('condos', { fixed: true }),
    residence: ref('residences'),
    user: ref('users'),
    vehicle: ref('vehicles'),
    eventType: code(['PANIC', 'WARNING', 'RESIDENT', 'VISITOR', 'UNKNOWN_PLATE', 'OTHER', 'TRIGGER']),
    /** What happened, in the words that people read. */
    label: text(),
    /** Where. */
    local: text(),
    deviceType: deviceType(),
    serial: text(),
  },
  { index: ['condo', 'residence'], readable: ofHousehold },
);
