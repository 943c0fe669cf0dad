/*
 * Holds what the kinds of occurrence share: their fields, how these are read from the service, and
 * how they are written back. The constructor copies the plain fields first, then derives the
 * markup and resolves files, users and residences, and at last returns the record wrapped by
 * `live`. Who may edit, delete, cancel or close is left to the derived classes, while the type and
 * status checks here read just the two codes.
 */
import { asMarkup } from '@app/util/texts';
import type { Comment } from './comment';
import { Entity, idOf, Json, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { live } from './live';
import { Residence, ResidenceBuilder } from './residence';
import { User } from './user';

export type OccurrenceType = 'VOTING' | 'GATE' | 'PUBLIC' | 'PRIVATE' | 'ADVICE';
export type OccurrenceStatus = 'OPENED' | 'CLOSED' | 'PENDING' | 'CANCELED';

/** One item posted in a condo: a notice, an occurrence, a poll or a record of the gate. */
export abstract class Occurrence extends Entity {
  static readonly VOTING_TYPE = 'VOTING';
  static readonly GATE_TYPE = 'GATE';
  static readonly PUBLIC_TYPE = 'PUBLIC';
  static readonly PRIVATE_TYPE = 'PRIVATE';
  static readonly ADVICE_TYPE = 'ADVICE';

  static readonly TYPES_LABEL: Readonly<Record<OccurrenceType, string>> = {
    VOTING: 'Enquete',
    GATE: 'Ocorrência Portaria',
    PUBLIC: 'Ocorrência pública',
    PRIVATE: 'Ocorrência',
    ADVICE: 'Aviso',
  };

  static readonly STATUS = { OPENED: 'OPENED', CLOSED: 'CLOSED', PENDING: 'PENDING', CANCELED: 'CANCELED' } as const;
  static readonly STATUS_lABEL: Readonly<Record<OccurrenceStatus, string>> = {
    OPENED: 'Aberta',
    CLOSED: 'Fechada',
    PENDING: 'Pendente',
    CANCELED: 'Cancelada',
  };

  /**
   * May be a bare id or a whole record, so take the id through `idOf`.
   */
  condo: Source = {};
  title = '';
  pictures: File[] = [];
  description = '';
  descriptionHtml = '';
  type: OccurrenceType | '' = '';
  status: OccurrenceStatus = 'OPENED';
  hidden = false;
  likers: Source[] = [];
  /**
   * The residences are built records, while the users stay as sent, either ids or records.
   */
  viewers: { users: Source[]; residences: Residence[] } = { users: [], residences: [] };
  params: Json = {};
  /** The unit for which a resident posted the item; none when the condo's staff did. */
  residence: Residence | null = null;
  createdBy?: User;
  updatedBy?: User;
  createdAt = '';
  updatedAt = '';
  /** Given by the builder: comments know their occurrence, and the kinds derive from this class. */
  comments: Comment[] = [];
  commentsTotal = 0;
  closingDetails = '';
  protocolYear: number | null = null;
  protocolMonth: number | null = null;
  protocolSeq: number | null = null;
  otherData: Json | null = null;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      // Has to run before the markup is made below, which reads `this.description`.
      take(
        this,
        data,
        'condo',
        'title',
        'description',
        'type',
        'status',
        'hidden',
        'likers',
        'params',
        'createdAt',
        'updatedAt',
        'closingDetails',
        'otherData',
      );
      this.pictures = listOf(File, data.pictures);
      // A text without formatting is shown as it was typed, with every "<" and "&".
      this.descriptionHtml = data.descriptionHtml || asMarkup(this.description);
      // Empty entries are dropped before they are resolved, and a missing list becomes an empty
      // one, so `createBackObject` can map both.
      this.viewers = {
        users: data.viewers?.users || [],
        residences: (data.viewers?.residences || []).filter(Boolean).map((unit: Source) => ResidenceBuilder.reference(unit)),
      };
      this.residence = ResidenceBuilder.reference(data.residence);
      // `reference` may give null, which this optional field does not admit.
      this.createdBy = reference(User, data.createdBy) ?? undefined;
      this.updatedBy = reference(User, data.updatedBy) ?? undefined;
      // The sent total wins; without one, or with 0, the length of the sent comments counts. A
      // record with three comments and no total gives 3.
      this.commentsTotal = data.commentsTotal || data.comments?.length || 0;
      this.protocolYear = data.protocolYear ?? null;
      this.protocolMonth = data.protocolMonth ?? null;
      this.protocolSeq = data.protocolSeq ?? null;
    }
    // A derived constructor continues with this wrapper as its `this`. If it reads a field and
    // then assigns it, it changes a signal, which Angular forbids while a computed value is being
    // worked out.
    return live(this);
  }

  abstract canEdit(user?: User | null): boolean;
  abstract canDelete(user?: User | null): boolean;
  abstract canCancel(user?: User | null): boolean;
  abstract canClose(user?: User | null): boolean;

  /**
   * No kind can be printed unless its class overrides this, in contrast to the abstract
   * permissions above, which each concrete class must settle.
   */
  canPrint(_user?: User | null): boolean {
    return false;
  }

  isVotingType(): boolean {
    return this.type === 'VOTING';
  }

  isAdviceType(): boolean {
    return this.type === 'ADVICE';
  }

  isPublicType(): boolean {
    return this.type === 'PUBLIC';
  }

  isPrivateType(): boolean {
    return this.type === 'PRIVATE';
  }

  isGateType(): boolean {
    return this.type === 'GATE';
  }

  isOpened(): boolean {
    return this.status === 'OPENED';
  }

  isClosed(): boolean {
    return this.status === 'CLOSED';
  }

  isPending(): boolean {
    return this.status === 'PENDING';
  }

  isCanceled(): boolean {
    return this.status === 'CANCELED';
  }

  /**
   * Without a user id the answer is no, so a missing user never matches a missing author.
   */
  isCreatedBy(userId?: string): boolean {
    return !!userId && idOf(this.createdBy) === userId;
  }

  /** Whether a resident posted the item, for a unit. */
  isCreatedByUser(): boolean {
    return !!this.residence;
  }

  /**
   * Undefined while the type is blank, as in an occurrence built without a source.
   */
  get typeLabel(): string | undefined {
    return this.type ? Occurrence.TYPES_LABEL[this.type] : undefined;
  }

  get statusLabel(): string {
    return Occurrence.STATUS_lABEL[this.status];
  }

  /**
   * Joins year, month and sequence without separators: 2024, 3 and 17 give "20240317". Only the
   * month is padded, and a missing part adds nothing, so an item without a protocol gives an empty
   * string.
   */
  get protocol(): string {
    const month = this.protocolMonth ? String(this.protocolMonth).padStart(2, '0') : '';
    return `${this.protocolYear ?? ''}${month}${this.protocolSeq ?? ''}`;
  }

  /** References go as ids, as in the bodies that the screens write. */
  createBackObject(): Json {
    // An empty condo id turns into undefined, which JSON leaves out, while a missing residence is
    // sent as an explicit null.
    return {
      condo: idOf(this.condo) || undefined,
      title: this.title,
      pictures: this.pictures.map(idOf),
      description: this.description,
      type: this.type,
      status: this.status,
      viewers: { users: this.viewers.users.map(idOf), residences: this.viewers.residences.map(idOf) },
      params: this.params,
      comments: this.comments.map(idOf),
      residence: this.residence?._id ?? null,
      closingDetails: this.closingDetails,
      otherData: this.otherData,
    };
  }
}
