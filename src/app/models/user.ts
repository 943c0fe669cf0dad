import { formatCpf, formatPhone } from '@app/util/formatters';
import { Condo } from './condo';
import { Entity, idOf, Json, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { IdDocument, IdDocumentType } from './id-document';
import { live } from './live';
import { Residence, ResidenceBuilder } from './residence';

export type Role = 'OWNER' | 'GATEKEEPER' | 'USER' | 'ADMIN' | 'REQUESTER' | 'JANITOR';

type ResidenceList = 'residencesUser' | 'residencesVoter' | 'residencesRequester';

/** A person as lists of people need one: data, condos and units, without the roles. */
export class UserSummary extends Entity {
  firstName = '';
  lastName = '';
  email = '';
  phones: string[] = [];
  ids: IdDocument[] = [];
  birthDate: string | null = null;
  specialNeeds = false;
  specialNeedsDetails = '';
  picture: File | null = null;
  condos: Condo[] = [];
  condosOwner: Condo[] = [];
  condosAdmin: Condo[] = [];
  condosGatekeeper: Condo[] = [];
  /** The condos that the person asked to join and that haven't answered yet. */
  condosRequester: Condo[] = [];
  /** Units stay as the service sends them; `getResidences` gives them as records. */
  residencesUser: Json[] = [];
  residencesVoter: Json[] = [];
  residencesRequester: Json[] = [];
  updatedAt = '';

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(
        this,
        data,
        'firstName',
        'lastName',
        'email',
        'phones',
        'specialNeeds',
        'specialNeedsDetails',
        'residencesUser',
        'residencesVoter',
        'residencesRequester',
        'updatedAt',
      );
      this.ids = listOf(IdDocument, data.ids);
      this.birthDate = data.birthDate || '';
      this.picture = reference(File, data.picture);
      this.condos = listOf(Condo, data.condos);
      this.condosOwner = listOf(Condo, data.condosOwner);
      this.condosAdmin = listOf(Condo, data.condosAdmin);
      this.condosGatekeeper = listOf(Condo, data.condosGatekeeper);
      this.condosRequester = listOf(Condo, data.condosRequester);
    }
  }

  get fullName(): string {
    return `${this.firstName} ${this.lastName}`;
  }

  get cpf(): IdDocument | null {
    return this.documentOf('CPF');
  }

  get formattedCpf(): string {
    return formatCpf(this.cpf?.number ?? '');
  }

  /** Where the person lives, then what the person owns besides. */
  get residences(): Residence[] {
    const lived = new Set(this.residencesUser.map(idOf));
    return [...this.residencesUser, ...this.residencesVoter.filter((owned) => !lived.has(idOf(owned)))]
      .map((residence) => ResidenceBuilder.reference(residence))
      .filter((residence) => residence !== null);
  }

  get residencesIdentification(): string[] {
    return this.residences.map((residence) => residence.identification);
  }

  hasResidence(): boolean {
    return this.residencesUser.length + this.residencesVoter.length > 0;
  }

  protected documentOf(type: IdDocumentType): IdDocument | null {
    return this.ids.find((document) => document.type === type) ?? null;
  }
}

/** A person known to the system, with the roles that the person has in each condo and the condo that the app works in. */
export class User extends UserSummary {
  static readonly ROLES = {
    OWNER: 'OWNER',
    GATEKEEPER: 'GATEKEEPER',
    USER: 'USER',
    ADMIN: 'ADMIN',
    REQUESTER: 'REQUESTER',
    JANITOR: 'JANITOR',
  } as const;

  static readonly ROLES_LABEL: Readonly<Record<Role, string>> = {
    OWNER: 'Síndico',
    GATEKEEPER: 'Porteiro',
    USER: 'Condômino',
    ADMIN: 'Administrador',
    REQUESTER: 'Solicitante',
    JANITOR: 'Zelador',
  };

  password: string | null = null;
  occupation = '';
  maritalStatus = '';
  panicWord = '';
  signupStep: number | null = null;
  activationKey = '';
  tempPass = false;
  activated = false;
  isSystemAdmin = false;
  language = 'pt';
  /** The role in the default condo. */
  role: Role | '' = '';
  params: Json | null = null;
  token = '';
  createdBy: Source = null;
  updatedBy: Source = null;
  condosJanitor: Condo[] = [];
  defaultCondo: Condo | null = null;
  defaultResidence: Json | null = null;
  /** The request to join a unit that waits for an answer. */
  residenceRequester: { residence: Source; role: string; condo: string } | null = null;
  /** How the person is called in each unit, a tenant for example. */
  condoResidenceAttributes: { condo: string; residence: string; userLabel: string }[] = [];
  /** The units in other condos, while the person is narrowed to one. */
  private elsewhere: Partial<Record<ResidenceList, Json[]>> | null = null;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) this.read(data);
    return live(this);
  }

  get approvedCondos(): Condo[] {
    return [...this.condos, ...this.condosOwner, ...this.condosAdmin, ...this.condosGatekeeper, ...this.condosJanitor];
  }

  getAllCondos(): Condo[] {
    return [...this.approvedCondos, ...this.condosRequester];
  }

  get roleLabel(): string | undefined {
    return this.role ? User.ROLES_LABEL[this.role] : undefined;
  }

  get shortFullName(): string {
    return `${this.firstName} ${this.lastName.split(' ').at(-1)}`;
  }

  get phone(): string | undefined {
    return this.phones[0];
  }

  override get cpf(): IdDocument | null {
    return this.documentOf('CPF');
  }

  override set cpf(document: IdDocument) {
    this.setDocument('CPF', document);
  }

  get rg(): IdDocument | null {
    return this.documentOf('RG');
  }

  set rg(document: IdDocument) {
    this.setDocument('RG', document);
  }

  get passport(): IdDocument | null {
    return this.documentOf('PASSPORT');
  }

  set passport(document: IdDocument) {
    this.setDocument('PASSPORT', document);
  }

  get ra(): IdDocument | null {
    return this.documentOf('RA');
  }

  set ra(document: IdDocument) {
    this.setDocument('RA', document);
  }

  get cnpj(): IdDocument | null {
    return this.documentOf('CNPJ');
  }

  set cnpj(document: IdDocument) {
    this.setDocument('CNPJ', document);
  }

  isOwner(): boolean {
    return this.role === 'OWNER' || this.isSystemAdmin;
  }

  isAdmin(): boolean {
    return this.role === 'ADMIN';
  }

  isGatekeeper(): boolean {
    return this.role === 'GATEKEEPER';
  }

  isJanitor(): boolean {
    return this.role === 'JANITOR';
  }

  isUser(): boolean {
    return this.role === 'USER';
  }

  isRequester(): boolean {
    return this.role === 'REQUESTER';
  }

  isOwnerOnCondo(condoId: string): boolean {
    return this.isSystemAdmin || holds(this.condosOwner, condoId);
  }

  isAdminOnCondo(condoId: string): boolean {
    return holds(this.condosAdmin, condoId);
  }

  isGatekeeperOnCondo(condoId: string): boolean {
    return holds(this.condosGatekeeper, condoId);
  }

  isJanitorOnCondo(condoId: string): boolean {
    return holds(this.condosJanitor, condoId);
  }

  isUserOnCondo(condoId: string): boolean {
    return holds(this.condos, condoId);
  }

  isRequesterOnCondo(condoId: string): boolean {
    return holds(this.condosRequester, condoId);
  }

  /** A request alone is no approval. */
  isApprovedOnCondo(condoId: string): boolean {
    return this.isOwnerOnCondo(condoId) || holds(this.approvedCondos, condoId);
  }

  /** The condo of that id, where it has let the person in. */
  approvedCondo(condoId?: string): Condo | undefined {
    return this.approvedCondos.find(({ _id }) => _id === condoId);
  }

  hasApprovedCondo(): boolean {
    return this.approvedCondos.length > 0;
  }

  /** Personal data are still missing. What the record holds decides, not the step that the service stored. */
  isOnSignUpStepOne(): boolean {
    return !(this.firstName && this.lastName && this.ids.length && this.birthDate && this.phones.length);
  }

  /** The person has neither joined a condo nor asked to. */
  isOnSignUpStepTwo(): boolean {
    return !this.isOnSignUpStepOne() && this.getAllCondos().length === 0;
  }

  isFullyRegistered(): boolean {
    return !this.isOnSignUpStepOne() && !this.isOnSignUpStepTwo();
  }

  /** Makes the app work in another condo: the role and the default residence follow. */
  changeDefaultCondo(condo: Condo | null): void {
    this.defaultCondo = condo;
    if (condo && this.elsewhere) this.filterResidencesByDefaultCondo();
    this.setDefaultResidence();
    this.setUserRole();
  }

  /** The highest one that the person has in the default condo. */
  setUserRole(): Role | '' {
    this.role = this.rolesOn(this.defaultCondo?._id ?? '')[0] ?? '';
    return this.role;
  }

  /** Keeps a default residence of the default condo, else takes the last one there; an owned one goes before. */
  setDefaultResidence(): void {
    const condoId = this.defaultCondo?._id;
    if (!condoId || isIn(condoId)(this.defaultResidence)) return;
    const own = [...this.residencesUser, ...this.residencesVoter].filter(isIn(condoId));
    this.defaultResidence = own.at(-1) ?? this.defaultResidence;
  }

  /** All that the person is in a condo that has approved them, the highest first. */
  postsOn(condoId: string): string[] {
    return this.rolesOn(condoId)
      .filter((role) => role !== 'REQUESTER')
      .map((role) => User.ROLES_LABEL[role]);
  }

  /** The name of the role in a condo, the default one unless another is given. */
  getUserRoleLabel(condoId = this.defaultCondo?._id ?? ''): string {
    if (this.isSystemAdmin) return 'System Admin';
    return this.postsOn(condoId)[0] ?? (this.isRequesterOnCondo(condoId) ? 'Solicitante de acesso' : '');
  }

  getResidences(): Residence[] {
    return this.residences;
  }

  removeResidence(residence: Source): void {
    this.residencesUser = without(this.residencesUser, residence);
    this.residencesVoter = without(this.residencesVoter, residence);
  }

  removeResidenceRequest(residence: Source): void {
    this.residencesRequester = without(this.residencesRequester, residence);
  }

  /** Narrows the signed-in person to one condo, the first approved one when there is no default. */
  filterResidencesByDefaultCondo(): void {
    if (!this.defaultCondo?._id) this.defaultCondo = this.approvedCondos[0] ?? this.defaultCondo;
    if (!this.defaultCondo?._id) return;
    this.filterUserResidencesByCondo();
    this.narrow('residencesRequester', this.defaultCondo._id);
  }

  filterUserResidencesByCondo(): void {
    const condoId = this.defaultCondo?._id;
    if (!condoId) return;
    this.narrow('residencesUser', condoId);
    this.narrow('residencesVoter', condoId);
  }

  formatUserPhone(phone?: string | null): string {
    return formatPhone(phone ?? '');
  }

  createBackObject() {
    const condoBodies = (condos: Condo[]) => (condos ?? []).map((condo) => condo.createBackObject());
    return {
      _id: this._id,
      firstName: this.firstName,
      lastName: this.lastName,
      occupation: this.occupation,
      specialNeeds: this.specialNeeds,
      panicWord: this.panicWord,
      specialNeedsDetails: this.specialNeedsDetails,
      phones: this.phones,
      ids: this.ids.map((document) => document.createBackObject()),
      tempPass: this.tempPass,
      birthDate: this.birthDate,
      signupStep: this.signupStep,
      activationKey: this.activationKey,
      picture: this.picture?.createBackObject() ?? null,
      defaultCondo: this.defaultCondo?.createBackObject() ?? null,
      defaultResidence: this.defaultResidence,
      condos: condoBodies(this.condos),
      condosAdmin: condoBodies(this.condosAdmin),
      condosOwner: condoBodies(this.condosOwner),
      condosRequester: condoBodies(this.condosRequester),
      condosGatekeeper: condoBodies(this.condosGatekeeper),
      condosJanitor: condoBodies(this.condosJanitor),
      residencesUser: this.residencesUser,
      residencesRequester: this.residencesRequester,
      residencesVoter: this.residencesVoter,
      email: this.email,
      password: this.password,
      params: this.params,
      isSystemAdmin: this.isSystemAdmin,
      token: this.token,
      residenceRequester: this.residenceRequester,
      ...(this.maritalStatus ? { maritalStatus: this.maritalStatus } : {}),
    };
  }

  private read(data: Json): void {
    this.password = data.password || '';
    take(
      this,
      data,
      'occupation',
      'maritalStatus',
      'panicWord',
      'activationKey',
      'tempPass',
      'activated',
      'isSystemAdmin',
      'language',
      'role',
      'params',
      'token',
      'defaultResidence',
    );
    this.signupStep = data.signupStep || 0;
    this.createdBy = data.createdBy || {};
    this.updatedBy = data.updatedBy || {};
    this.condosJanitor = listOf(Condo, data.condosJanitor);
    this.residenceRequester = data.residenceRequester || null;
    this.condoResidenceAttributes = data.condoResidenceAttributes || [];
    const defaultCondo = this.chooseDefaultCondo(data.defaultCondo);
    if (defaultCondo) this.changeDefaultCondo(defaultCondo);
  }

  /**
   * The condo that the service names, as long as it came as a record and is one of the person's own: the lists hold
   * the condos of this app only. Without it, the first of the lists.
   */
  private chooseDefaultCondo(sent: Source): Condo | null {
    if (this.isSystemAdmin) return reference(Condo, sent);
    const condos = [
      ...this.condosOwner,
      ...this.condosAdmin,
      ...this.condosGatekeeper,
      ...this.condos,
      ...this.condosRequester,
      ...this.condosJanitor,
    ];
    return recordOf(sent) && holds(condos, idOf(sent)) ? new Condo(sent) : (condos[0] ?? null);
  }

  /** The highest first. */
  private rolesOn(condoId: string): Role[] {
    const roles: [Role, Condo[]][] = [
      ['OWNER', this.condosOwner],
      ['ADMIN', this.condosAdmin],
      ['GATEKEEPER', this.condosGatekeeper],
      ['USER', this.condos],
      ['JANITOR', this.condosJanitor],
      ['REQUESTER', this.condosRequester],
    ];
    return roles.filter(([, condos]) => holds(condos, condoId)).map(([role]) => role);
  }

  private narrow(list: ResidenceList, condoId: string): void {
    const all = [...this[list], ...(this.elsewhere?.[list] ?? [])];
    const here = isIn(condoId);
    this[list] = all.filter(here);
    this.elsewhere = { ...this.elsewhere, [list]: all.filter((residence) => !here(residence)) };
  }

  private setDocument(type: IdDocumentType, document: IdDocument): void {
    const current = this.documentOf(type);
    this.ids = current ? this.ids.map((other) => (other === current ? document : other)) : [...this.ids, document];
  }
}

export function isManager(user?: User | null): boolean {
  return !!user && (user.isOwner() || user.isAdmin());
}

/** The managers and the gate. */
export function isStaff(user?: User | null): boolean {
  return isManager(user) || !!user?.isGatekeeper();
}

/** Everybody who works in the default condo, also those who live there too. They may read what the gate keeps of all units. */
export function isWorker(user?: User | null): boolean {
  return isStaff(user) || !!user?.isJanitorOnCondo(idOf(user.defaultCondo));
}

function holds(condos: Source[], condoId: string): boolean {
  return condos.some((condo) => idOf(condo) === condoId);
}

function isIn(condoId: string): (residence: Json | null) => boolean {
  return (residence) => idOf(residence?.condo) === condoId;
}

/** The list without the first entry of that id. */
function without(residences: Json[], residence: Source): Json[] {
  const at = residences.findIndex((other) => idOf(other) === idOf(residence));
  return residences.filter((_, index) => index !== at);
}
