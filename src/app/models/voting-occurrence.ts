import { Entity, Json, Source, listOf, recordOf, take } from './entity';
import { live } from './live';
import { Occurrence } from './occurrence-base';
import { User, isManager } from './user';

/** One alternative of a poll, with the ids of those who chose it. */
export class VotingChoice extends Entity {
  text = '';
  residences: string[] = [];
  users: string[] = [];

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'text', 'residences', 'users');
    }
    return live(this);
  }
}

/** A poll. It opens and closes on the service, whatever status its record names. */
export class VotingOccurrence extends Occurrence {
  isVoting: boolean;
  votes: VotingChoice[];

  constructor(data: Json) {
    super({ ...data, status: data.isVoting ? 'OPENED' : 'CLOSED' });
    this.isVoting = !!data.isVoting;
    this.votes = listOf(VotingChoice, data.votes);
  }

  canEdit(): boolean {
    return false;
  }

  canDelete(user?: User | null): boolean {
    return isManager(user) || this.isCreatedBy(user?.id);
  }

  canCancel(): boolean {
    return false;
  }

  canClose(): boolean {
    return false;
  }
}
