/*
 * Holds the settings of a condo and answers questions about them. The constructor hands a record
 * to `read`, which fills the fields; without a record the initialisers stand, and several blocks
 * are then null where a record would have brought a default. Feature questions look into `params`
 * at each call, through `isDisabled` or by comparing one code, so a changed switch changes the
 * answer at once. `createBackObject` gathers the settings into a plain body again.
 */
import { HardwareBlock, HardwareParams, LinearBlock, defaultHardwareParams, defaultLinear } from './condo-hardware';
import { DEFAULT_PARAMS, PARAMS } from './condo-params';
import { Entity, Json, Source, idOf, listOf, recordOf, take } from './entity';
import { File } from './file';
import { live } from './live';

export type CondoType = 'APARTMENT' | 'HOUSE' | 'BUSINESS';

interface CustomLabel {
  singular: string;
  plural: string;
}

/** The condo's own words for the people, the units and itself. */
export interface CustomLabels {
  resident: CustomLabel;
  residence: CustomLabel;
  condo: CustomLabel;
}

/**
 * A function rather than a constant: each call makes new objects, so editing the labels of one
 * condo leaves those of another alone.
 */
export const defaultLabels = (): CustomLabels => ({
  resident: { singular: 'condômino', plural: 'condôminos' },
  residence: { singular: 'unidade', plural: 'unidades' },
  condo: { singular: 'condomínio', plural: 'condomínios' },
});

/** A condominium, with its settings and its answers to what each feature may do in it. */
export class Condo extends Entity {
  /**
   * Lets callers reach a switch and its codes through the class, as in
   * `Condo.PARAMS.RESIDENCE_CREATION.PERMITTED`.
   */
  static readonly PARAMS = PARAMS;
  static readonly TYPES = { APARTMENT: 'APARTMENT', HOUSE: 'HOUSE', BUSINESS: 'BUSINESS' } as const;
  static readonly condoTypes: Readonly<Record<CondoType, { type: CondoType; label: string }>> = {
    APARTMENT: { type: 'APARTMENT', label: 'Apartamentos' },
    HOUSE: { type: 'HOUSE', label: 'Casas' },
    BUSINESS: { type: 'BUSINESS', label: 'Comercial' },
  };

  name = '';
  /**
   * While it is empty, the apartment, house and business questions all answer false.
   */
  type: CondoType | '' = '';
  /** As stored: there may be words for some of them only, and empty ones. Texts take theirs from `words`. */
  customLabels: Partial<CustomLabels> | null = null;
  pictures: File[] = [];
  documents: Source[] = [];
  address = '';
  number = '';
  neighborhood = '';
  city = '';
  state = '';
  zipCode = '';
  country = '';
  cnpj: string | null = null;
  phones: string[] = [];
  blockNames: string[] = [];
  location: Json | null = null;
  googlePlaceId = '';
  /**
   * Empty at first, but null once a record without it was read. `generalInfo` goes from an empty
   * list to null in the same way, so readers must allow for both.
   */
  selfConfig: string | null = '';
  /**
   * A copy, because all condos share `DEFAULT_PARAMS`: a switch written here must not reach the
   * others.
   */
  params: Record<string, string> = { ...DEFAULT_PARAMS };
  reservationParams: Json = {};
  generalParams: Json | null = null;
  generalInfo: { label: string; content: string }[] | null = [];
  linear: LinearBlock = defaultLinear();
  /**
   * Null until a record is read, like the four maker blocks below; hence the `?.` in the questions
   * about them.
   */
  hardwareParams: HardwareParams | null = null;
  controlId: HardwareBlock | null = null;
  hikvision: HardwareBlock | null = null;
  intelbras: HardwareBlock | null = null;
  utech: HardwareBlock | null = null;
  timeZone: string | null = null;
  createdBy: Source = null;
  updatedBy: Source = null;
  createdAt: string | null = null;
  updatedAt = '';

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    // Done here and not in the base constructor: the field initialisers run once `super` returns
    // and would reset whatever had been read by then.
    if (data) this.read(data);
    // `new Condo()` yields what `live` returns, and by then the record has been read completely.
    return live(this);
  }

  /** The condo's words, and the usual ones for what it has none for. */
  get words(): CustomLabels {
    const usual = defaultLabels();
    const wordsFor = (kind: keyof CustomLabels): CustomLabel => {
      const own = this.customLabels?.[kind];
      // Each form falls back by itself, and `||` makes an empty string count as missing. For
      // residents, `{ singular: 'morador', plural: '' }` gives "morador" with the usual plural
      // "condôminos".
      return { singular: own?.singular || usual[kind].singular, plural: own?.plural || usual[kind].plural };
    };
    return { resident: wordsFor('resident'), residence: wordsFor('residence'), condo: wordsFor('condo') };
  }

  /** What it calls somebody who belongs to a residence without being one of its residents. */
  get dependentWord(): string {
    return this.isBusinessCondo() ? 'funcionário' : 'dependente';
  }

  isApartmentCondo(): boolean {
    return this.type === 'APARTMENT';
  }

  isHouseCondo(): boolean {
    return this.type === 'HOUSE';
  }

  isBusinessCondo(): boolean {
    return this.type === 'BUSINESS';
  }

  isAccessControlDisabled(): boolean {
    return this.isDisabled(PARAMS.ACCESS_CONTROL);
  }

  isAccessLiberationDisabled(): boolean {
    return this.isDisabled(PARAMS.ACCESS_LIBERATION);
  }

  isDeviceRequestDisabled(): boolean {
    return this.isDisabled(PARAMS.DEVICE_ACCESS_REQUEST);
  }

  isDeliveriesDisabled(): boolean {
    return this.isDisabled(PARAMS.DELIVERIES);
  }

  isKeysDisabled(): boolean {
    return this.isDisabled(PARAMS.KEYS);
  }

  isGateNotebookDisabled(): boolean {
    return this.isDisabled(PARAMS.GATE_NOTEBOOK);
  }

  isVotingDisabled(): boolean {
    return this.isDisabled(PARAMS.VOTING);
  }

  isReservationsDisabled(): boolean {
    return this.isDisabled(PARAMS.RESERVATIONS);
  }

  isDocumentsDisabled(): boolean {
    return this.isDisabled(PARAMS.DOCUMENTS);
  }

  isClassificadosDisabled(): boolean {
    return this.isDisabled(PARAMS.ADS);
  }

  isMaintenanceDisabled(): boolean {
    return this.isDisabled(PARAMS.MAINTENANCE);
  }

  isMaintenanceTicketsDisabled(): boolean {
    return this.isDisabled(PARAMS.MAINTENANCE_TICKETS);
  }

  isLostAndFoundsDisabled(): boolean {
    return this.isDisabled(PARAMS.LOST_AND_FOUNDS);
  }

  isCondoRatingDisabled(): boolean {
    return this.isDisabled(PARAMS.CONDO_RATING);
  }

  isCondoFaqDisabled(): boolean {
    return this.isDisabled(PARAMS.CONDO_FAQ);
  }

  isAdvicesDisabled(): boolean {
    return this.isDisabled(PARAMS.ADVICES);
  }

  isOccurrencesDisabled(): boolean {
    return this.isDisabled(PARAMS.OCCURRENCES);
  }

  isVirtualKeyDisabled(): boolean {
    return this.isDisabled(PARAMS.VIRTUAL_KEY);
  }

  isCamerasDisabled(): boolean {
    return this.isDisabled(PARAMS.CAMERAS);
  }

  isPetsDisabled(): boolean {
    return this.isDisabled(PARAMS.PETS);
  }

  isPanicButtonDisabled(): boolean {
    return this.isDisabled(PARAMS.PANIC_BUTTON);
  }

  isIntercomDisabled(): boolean {
    return this.isDisabled(PARAMS.INTERCOM);
  }

  isGateChatDisabled(): boolean {
    return this.isDisabled(PARAMS.GATE_CHAT);
  }

  isResidenceHardwareEventsHistoryDisabled(): boolean {
    return this.isDisabled(PARAMS.RESIDENCE_HARDWARE_EVENTS_HISTORY);
  }

  /** Whether new members wait for approval. */
  needAccessRequest(): boolean {
    // Only the exact code that waives the request gives false, so a condo whose own `params` lack
    // `newUsers` still asks for one.
    return this.params?.['newUsers'] !== 'NO_NEED_REQUEST';
  }

  hasModeratedComments(): boolean {
    // A missing switch means moderation here. With `params` of `{ keys: 'DISABLED' }` comments are
    // moderated, whereas a condo that sends no `params` has the default `NONE` and they aren't.
    return this.params?.['commentsModeration'] !== 'NONE';
  }

  canCreatePublicOccurrence(): boolean {
    // Needs the exact code, so a missing switch denies the right. The questions on private
    // occurrences, finance and new residences work alike.
    return this.params?.['publicOccurrencesCreation'] === 'ANYONE';
  }

  canCreatePrivateOccurrence(): boolean {
    return this.params?.['privateOccurrencesCreation'] === 'ANYONE';
  }

  anyoneViewFinance(): boolean {
    return this.params?.['finance'] === 'ANYONE';
  }

  /** Whether a guest whom residents let in must have an identity document. */
  residentMustRegisterVisitorDocument(): boolean {
    // `accessLiberation` is a block inside `generalParams` here, not the switch of the same name
    // in `params`. If either level is missing, the answer is false.
    return !!this.generalParams?.['accessLiberation']?.residentMustRegisterVisitorDocument;
  }

  canCreateResidence(): boolean {
    return this.params?.['residenceCreation'] === 'PERMITTED';
  }

  isLinearEnabled(): boolean {
    return !!this.linear?.enabled;
  }

  isControlIdEnabled(): boolean {
    return !!this.controlId?.enabled;
  }

  isHikvisionEnabled(): boolean {
    return !!this.hikvision?.enabled;
  }

  isIntelbrasEnabled(): boolean {
    return !!this.intelbras?.enabled;
  }

  isUtechEnabled(): boolean {
    return !!this.utech?.enabled;
  }

  isHardwareEnabled(): boolean {
    // One enabled block is enough, and null ones are passed over, so this can also be asked of a
    // condo known by its id alone.
    return [this.linear, this.controlId, this.hikvision, this.intelbras, this.utech].some((block) => block?.enabled);
  }

  isCreatedByUser(userId: string): boolean {
    // The check for a creator comes first, so `idOf` isn't called with null.
    return !!this.createdBy && idOf(this.createdBy) === userId;
  }

  get phone(): string | undefined {
    // Undefined when the list is empty.
    return this.phones[0];
  }

  set phone(phone: string) {
    // Replaces the whole list, not just its first entry: `['1', '2']` set to `'3'` becomes
    // `['3']`.
    this.phones = [phone];
  }

  createBackObject() {
    // `linear` is written out field by field with fallbacks, as a stored block may be partial; its
    // two numbers have none, so a 0 stays 0. The blocks of the four other makers and `updatedAt`
    // aren't part of the body.
    return {
      _id: this._id,
      name: this.name,
      type: this.type,
      customLabels: this.customLabels,
      pictures: this.pictures.map((picture) => picture.createBackObject()),
      documents: this.documents,
      selfConfig: this.selfConfig,
      address: this.address,
      number: this.number,
      params: this.params,
      reservationParams: this.reservationParams,
      city: this.city,
      state: this.state,
      zipCode: this.zipCode,
      country: this.country,
      cnpj: this.cnpj,
      phones: this.phones,
      blockNames: this.blockNames,
      location: this.location,
      googlePlaceId: this.googlePlaceId,
      neighborhood: this.neighborhood,
      linear: {
        licence: this.linear.licence || '',
        enabled: this.linear.enabled || false,
        receivers: this.linear.receivers || [],
        residentQrCode: this.linear.residentQrCode || false,
        residentQrCodeCredits: this.linear.residentQrCodeCredits,
        residentQrCodeTime: this.linear.residentQrCodeTime,
        residentPasswordFormat: this.linear.residentPasswordFormat || 'ONLY-PASS',
      },
      hardwareParams: this.hardwareParams,
      generalParams: this.generalParams,
      generalInfo: this.generalInfo,
      createdBy: this.createdBy,
      updatedBy: this.updatedBy,
      createdAt: this.createdAt,
      timeZone: this.timeZone,
    };
  }

  /** A feature is off only where the condo says so: without an answer it is on. */
  private isDisabled(param: { KEY: string }): boolean {
    // If a condo sends only `{ keys: 'DISABLED' }`, `virtualKey` is undefined here and so not
    // disabled, although `DEFAULT_PARAMS` has it off.
    return this.params?.[param.KEY] === 'DISABLED';
  }

  /** Takes each block of settings whole: a partial one is not filled up with defaults. */
  private read(data: Json): void {
    take(
      this,
      data,
      'name',
      'type',
      'documents',
      'address',
      'number',
      'neighborhood',
      'city',
      'state',
      'zipCode',
      'country',
      'phones',
      'blockNames',
      'location',
      'googlePlaceId',
      'reservationParams',
      'createdBy',
      'updatedBy',
      'createdAt',
      'updatedAt',
    );
    // A record without labels gets the full usual set, which `createBackObject` then sends as the
    // condo's own. A partial set stays as it is, for `words` to complete.
    this.customLabels = data.customLabels || defaultLabels();
    this.pictures = listOf(File, data.pictures);
    // A number has lost its leading zeros.
    this.cnpj = data.cnpj ? String(data.cnpj).padStart(14, '0') : null;
    this.selfConfig = data.selfConfig || null;
    // The fallback is what the initialiser put there, a full set of defaults; `linear` below does
    // the same.
    this.params = data.params || this.params;
    this.generalParams = data.generalParams || {};
    this.generalInfo = data.generalInfo || null;
    this.linear = data.linear || this.linear;
    // From here on the block is set, even if the record had none, and it goes out again with
    // `createBackObject`.
    this.hardwareParams = data.hardwareParams || defaultHardwareParams();
    this.controlId = data.controlId || { enabled: false };
    this.hikvision = data.hikvision || { enabled: false };
    this.intelbras = data.intelbras || { enabled: false };
    this.utech = data.utech || { enabled: false };
    // A record without a zone gets this one; a condo known by id alone keeps null.
    this.timeZone = data.timeZone || 'America/Sao_Paulo';
  }
}
