import { Entity, Json, Source, idOf, recordOf, take } from './entity';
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

/**
 * A poll, in which either each person has a vote or each residence, whose voter casts it. It opens and closes on the
 * service, whatever status its record names; as long as it is open, only the reader's own votes come along.
 */
export class VotingOccurrence extends Occurrence {
  votingFrom: string;
  votingUntil: string;
  votes: VotingChoice[];
  isVoting: boolean;
  voteType: string;
  defaulterCanVote: boolean;

  constructor(data: Json) {
    super({ ...data, status: data.isVoting ? 'OPENED' : 'CLOSED' });
    const now = new Date().toISOString();
    this.votingFrom = data.votingFrom || now;
    this.votingUntil = data.votingUntil || now;
    this.votes = (data.votes ?? []).map((choice: Source) => new VotingChoice(choice));
    this.isVoting = !!data.isVoting;
    this.voteType = data.voteType || 'RESIDENCE';
    this.defaulterCanVote = data.defaulterCanVote !== false;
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

  canVote(user?: User | null): boolean {
    return this.isPersonal || !!user?.residencesVoter.length;
  }

  get totalOfVotes(): number {
    return this.votes.reduce((total, choice) => total + this.votersOf(choice).length, 0);
  }

  totalOfVotesFromChoice(index: number): number {
    const { users, residences } = this.votes[index] ?? {};
    const voters: Record<string, string[] | undefined> = { USER: users, RESIDENCE: residences };
    return voters[this.voteType]?.length ?? 0;
  }

  /** The place of the alternative with the most votes; -1 for a tie. */
  winner(): number {
    try {
      const totals = this.votes.map((choice) => this.votersOf(choice).length);
      const most = Math.max(...totals);
      const first = totals.indexOf(most);
      return totals.lastIndexOf(most) === first ? first : -1;
    } catch (error) {
      console.log('Catch error finding voting winner', error);
      return -1;
    }
  }

  /** The place of the alternative that the person has chosen, or that was chosen for one of their residences; else -1. */
  findUserSelectedChoice(user?: User | string | null): number {
    const person = recordOf(user) as User | null;
    const residences = person?.residencesVoter?.length ? person.residencesVoter : (person?.residencesUser ?? []);
    const ids = this.isPersonal ? [idOf(user)] : residences.map(idOf);
    return this.votes.findIndex((choice) => this.votersOf(choice).some((id) => ids.includes(id)));
  }

  /** Notes a vote that the service has taken. */
  vote(choice: VotingChoice, user: User): void {
    if (this.isPersonal) {
      this.updateUsersVotes(choice, user);
    } else {
      this.updateResidenceVotes(choice, user);
    }
  }

  updateUsersVotes(choice: VotingChoice, user: User): void {
    this.move('users', [user._id], choice);
  }

  /** All residences of a voter vote together. */
  updateResidenceVotes(choice: VotingChoice, user: User): void {
    this.move('residences', user.residencesVoter.map(idOf), choice);
  }

  private get isPersonal(): boolean {
    return this.voteType === 'USER';
  }

  private votersOf(choice: VotingChoice): string[] {
    return this.isPersonal ? choice.users : choice.residences;
  }

  private move(list: 'users' | 'residences', voters: string[], { _id }: VotingChoice): void {
    for (const choice of this.votes) {
      const others = choice[list].filter((id) => !voters.includes(id));
      choice[list] = choice._id === _id ? [...others, ...voters] : others;
    }
  }
}
