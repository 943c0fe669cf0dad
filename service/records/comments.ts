/*
 * Defines the comments under an occurrence. The index is what lets `by('occurrence', id)` find
 * them: that call throws for a field without one.
 */
import { flag, ref, refs, text } from '../engine/fields';
import { Collection } from './collection';

const fields = {
  condo: ref('condos', { fixed: true }),
  occurrence: ref('occurrences', { fixed: true }),
  description: text({ min: 1 }),
  pictures: refs('files'),
  likers: refs('users', { fixed: true }),
  visible: flag({ fixed: true, default: true }),
  moderatedBy: ref('users', { fixed: true }),
};

export const comments = new Collection('comments', fields, { index: ['occurrence'] });
