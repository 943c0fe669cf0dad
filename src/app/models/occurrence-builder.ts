import { Source, idOf, recordOf } from './entity';
import { AdviceOccurrence, GateOccurrence, Occurrence, PrivateOccurrence, PublicOccurrence } from './occurrence';
import { VotingOccurrence } from './voting-occurrence';

export class OccurrenceBuilder {
  /** The record of the kind that the service names; null for a kind that the app doesn't know, and for a bare id. */
  static build(source: Source): Occurrence | null {
    try {
      if (!source) throw new Error('No occurrence');
      const data = recordOf(source);
      switch (data?.type) {
        case 'GATE':
          return new GateOccurrence(data);
        case 'PUBLIC':
          return new PublicOccurrence(data);
        case 'ADVICE':
          return new AdviceOccurrence(data);
        case 'VOTING':
          return new VotingOccurrence(data);
        case 'PRIVATE':
          return new PrivateOccurrence(data);
        default:
          return null;
      }
    } catch (error) {
      console.log('Occurrence build error');
      console.log(error);
      console.log(idOf(source));
      return null;
    }
  }
}
