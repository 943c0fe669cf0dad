import { Occurrence } from './occurrence-base';
import { User, isManager } from './user';

/** Closing ends every right; an item in any other status still belongs to its author and the managers. */
export class PublicOccurrence extends Occurrence {
  canEdit(user?: User | null): boolean {
    return !this.isClosed() && this.isCreatedBy(user?.id);
  }

  canDelete(user?: User | null): boolean {
    return !this.isClosed() && (isManager(user) || this.isCreatedBy(user?.id));
  }

  canCancel(): boolean {
    return false;
  }

  canClose(user?: User | null): boolean {
    return this.canDelete(user);
  }
}

export class PrivateOccurrence extends PublicOccurrence {
  override get statusLabel(): string {
    return this.isClosed() ? 'Encerrada' : super.statusLabel;
  }
}

/** A notice of the administration. */
export class AdviceOccurrence extends Occurrence {
  canEdit(user?: User | null): boolean {
    return isManager(user) || this.isCreatedBy(user?.id);
  }

  canDelete(user?: User | null): boolean {
    return this.canEdit(user);
  }

  canCancel(): boolean {
    return false;
  }

  canClose(): boolean {
    return false;
  }
}
