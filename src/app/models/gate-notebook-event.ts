/*
 * Models an entry in the gate's log and turns its codes into what people read. The constructor
 * copies the codes as they came, and the getters look them up in the static tables or compare them
 * each time they are read, so nothing derived is stored.
 */
import { Entity, Json, reference, take } from './entity';
import { Role, User } from './user';

export type NotebookPriority = 'HIGH' | 'MODERATE' | 'LOW' | 'ROUTINE';

/** An entry in the log of the gate: what somebody wrote, or the beginning or end of a shift. */
export class GateNotebookEvent extends Entity {
  /**
   * Spread from the labels of User, so a change there shows here as well.
   */
  static readonly ROLES: Readonly<Record<Role | 'SYSTEM_ADMIN', string>> = {
    ...User.ROLES_LABEL,
    SYSTEM_ADMIN: 'Administrador Moradix',
  };

  /**
   * The type of the priority field comes from these keys, so an entry may also be URGENT, which
   * NotebookPriority doesn't name.
   */
  static readonly BADGES: Readonly<Record<NotebookPriority | 'URGENT', { text: string; color: string }>> = {
    URGENT: { text: 'Urgente', color: 'favorite' },
    HIGH: { text: 'Alta prioridade', color: 'danger' },
    MODERATE: { text: 'Prioridade moderada', color: 'warning' },
    LOW: { text: 'Baixa prioridade', color: 'favorite' },
    ROUTINE: { text: 'Rotina', color: 'favorite' },
  };

  description = '';
  type = '';
  priority: keyof typeof GateNotebookEvent.BADGES | '' = '';
  /** The author's at the time of writing. */
  role: keyof typeof GateNotebookEvent.ROLES | '' = '';
  createdBy?: User;
  createdAt = '';

  constructor(source: Json) {
    super(source);
    take(this, source, 'description', 'type', 'priority', 'role', 'createdAt');
    // reference gives null for a missing author, while the optional field expects undefined.
    this.createdBy = reference(User, source.createdBy) ?? undefined;
  }

  get badge(): { text: string; color: string } | undefined {
    return this.priority ? GateNotebookEvent.BADGES[this.priority] : undefined;
  }

  get shift(): { text: string; color: string } | undefined {
    // A message has no shift; any other type than the entrance reads as leaving the post.
    if (this.type === 'MESSAGE') return undefined;
    return this.type === 'POST_SHIFT_ENTRANCE'
      ? { text: 'Entrada no posto', color: 'secondary' }
      : { text: 'Saída do posto', color: 'danger' };
  }

  get roleLabel(): string {
    return this.role ? GateNotebookEvent.ROLES[this.role] : '';
  }
}
