/*
 * Turns the record of a comment into an object whose references are models, and that object back
 * into a body naming them by id. The constructor reads the record once; without one, the field
 * defaults stand. `serialize` carries the text alone, `createBackObject` the text together with
 * its references.
 */
import { Condo } from './condo';
import { Entity, listOf, recordOf, reference, Source } from './entity';
import { File } from './file';
import { live } from './live';
import { Occurrence, OccurrenceBuilder } from './occurrence';
import { User } from './user';

/** A comment in the thread of an occurrence. */
export class Comment extends Entity {
  condo: Condo | null = null;
  description = '';
  pictures: File[] = [];
  occurrence: Occurrence | null = null;
  likers: User[] = [];
  /** Whether everybody sees it, which moderation may decide. */
  visible = true;
  createdBy: User | null = null;
  updatedBy: User | null = null;
  moderatedBy: User | null = null;
  createdAt = '';

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      this.condo = reference(Condo, data.condo);
      this.description = data.description || '';
      this.pictures = listOf(File, data.pictures);
      this.occurrence = data.occurrence ? OccurrenceBuilder.build(data.occurrence) : null;
      this.likers = listOf(User, data.likers);
      // `??` and not `||`: a stored `false` must survive, and only null or undefined becomes true.
      this.visible = data.visible ?? true;
      this.createdBy = reference(User, data.createdBy);
      this.updatedBy = reference(User, data.updatedBy);
      this.moderatedBy = reference(User, data.moderatedBy);
      this.createdAt = data.createdAt || '';
    }
    return live(this);
  }

  serialize() {
    return { description: this.description || '' };
  }

  createBackObject() {
    // Leaves out `occurrence` and `createdAt`. A missing person goes out as null, a missing condo
    // as undefined, which JSON drops.
    return {
      condo: this.condo?.id,
      description: this.description,
      pictures: this.pictures.map((picture) => picture.id),
      likers: this.likers.map((liker) => liker.id),
      visible: this.visible,
      createdBy: this.createdBy?.id ?? null,
      updatedBy: this.updatedBy?.id ?? null,
      moderatedBy: this.moderatedBy?.id ?? null,
    };
  }
}
