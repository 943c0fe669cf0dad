/** What opens the condo's doors and gates, each kind by its code. */
export const DEVICE_TYPES_LABEL = {
  RF: 'Controle remoto',
  TA: 'Tag RFID Ativo',
  CT: 'Cartão ou chaveiro',
  BM: 'Biometria',
  TP: 'Tag passivo (veícular)',
  SN: 'Senha',
  QR: 'QR Code',
  CARD: 'Cartão',
  FACIAL: 'Reconhecimento facial',
} as const;

export type DeviceType = keyof typeof DEVICE_TYPES_LABEL;

/** The kinds that each maker's access hardware knows. */
const OFFERED = {
  linear: ['RF', 'CT', 'BM', 'TP'],
  controlId: ['BM', 'CARD', 'TP'],
  hikvision: ['FACIAL'],
  utech: ['CARD', 'QR', 'RF', 'BM'],
  intelbras: ['BM', 'FACIAL'],
} as const satisfies Record<string, readonly DeviceType[]>;

/** What can be asked for in a condo with this hardware. */
export function devicesFor(hardware: Readonly<Record<keyof typeof OFFERED, { enabled: boolean } | null>>): DeviceType[] {
  const makers = Object.keys(OFFERED) as (keyof typeof OFFERED)[];
  return [...new Set(makers.flatMap((maker) => (hardware[maker]?.enabled ? OFFERED[maker] : [])))];
}
