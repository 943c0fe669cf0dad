import { Comment } from './comment';
import { Json, Source, idOf, listOf, recordOf } from './entity';
import { GateOccurrence } from './gate-occurrence';
import { Occurrence } from './occurrence-base';
import { AdviceOccurrence, PrivateOccurrence, PublicOccurrence } from './posted-occurrences';
import { VotingOccurrence } from './voting-occurrence';

const KINDS = new Map<string, new (data: Json) => Occurrence>([
  ['GATE', GateOccurrence],
  ['PUBLIC', PublicOccurrence],
  ['ADVICE', AdviceOccurrence],
  ['VOTING', VotingOccurrence],
  ['PRIVATE', PrivateOccurrence],
]);

export class OccurrenceBuilder {
  /** The record of the kind that the service names; null for a kind that the app doesn't know, and for a bare id. */
  static build(source: Source): Occurrence | null {
    try {
      if (!source) throw new Error('No occurrence');
      const data = recordOf(source);
      const kind = KINDS.get(data?.type);
      if (!data || !kind) return null;
      const occurrence = new kind(data);
      occurrence.comments = listOf(Comment, data.comments);
      return occurrence;
    } catch (error) {
      console.log('Occurrence build error');
      console.log(error);
      console.log(idOf(source));
      return null;
    }
  }
}
