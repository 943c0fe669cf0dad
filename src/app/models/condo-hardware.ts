/** One maker's access hardware in a condo. */
export interface HardwareBlock {
  enabled: boolean;
  [setting: string]: unknown;
}

export interface LinearBlock {
  licence: string;
  enabled: boolean;
  receivers: unknown[];
  /** Whether residents may make access codes of their own; how often (`Credits`) and how many minutes (`Time`) one serves. */
  residentQrCode: boolean;
  residentQrCodeCredits: number;
  residentQrCodeTime: number;
  residentPasswordFormat: string;
}

export const defaultLinear = (): LinearBlock => ({
  licence: '',
  enabled: false,
  receivers: [],
  residentQrCode: false,
  residentQrCodeCredits: 1,
  residentQrCodeTime: 5,
  residentPasswordFormat: 'ONLY-PASS',
});

export const defaultHardwareParams = () => ({
  gatekeeperCanRegisterDevice: false,
  gatekeeperCanEditDevice: false,
  gatekeeperCanDeleteDevice: false,
  visitorsQRCodeFromUser: 'DISABLED',
  visitorsQRCodeFromGatekeeper: 'DISABLED',
  visitorsQRCodeFromGatekeeperDefaultCredits: 2,
  visitorsQRCodeFromGatekeeperDefaultTime: 1440,
  visitorsPasswordFromGatekeeper: 'DISABLED',
  visitorsPasswordFromGatekeeperDefaultCredits: 2,
  visitorsPasswordFromGatekeeperDefaultTime: 1440,
  // A number where its siblings hold a code: the service has always kept it so.
  visitorsFacialFromGatekeeper: 2 as number | string,
  visitorsFacialFromGatekeeperDefaultTime: 1440,
  residentPrintedQrCode: false,
  visitorPrintedQrCode: false,
  visitorsFacialFromUser: 'DISABLED',
});

export type HardwareParams = ReturnType<typeof defaultHardwareParams>;
