import { keepSetting, readSetting } from '@app/device/settings';

/** The hours that this phone proposes for each day of a new access liberation. They stay when somebody else signs in. */
export interface DefaultHours {
  startTime: string;
  endTime: string;
}

const START = 'defaultInitialHour';
const END = 'defaultFinalHour';

export const readDefaultHours = (): DefaultHours => ({ startTime: timeOf(START, 8), endTime: timeOf(END, 17) });

export function storeDefaultHours({ startTime, endTime }: DefaultHours): void {
  keepSetting(START, startTime);
  keepSetting(END, endTime);
}

function timeOf(key: string, usualHour: number): string {
  const [hour = NaN, minute = NaN] = readSetting(key)
    .split(':')
    .map((part) => parseInt(part, 10));
  return [isNaN(hour) ? usualHour : hour, isNaN(minute) ? 0 : minute].map((part) => String(part).padStart(2, '0')).join(':');
}
