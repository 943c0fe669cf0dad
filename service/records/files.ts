import { computed, number, ref, text, texts } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { has, MANAGERS } from './roles';

/** An uploaded file. Its address is its secret: pictures and players ask for it without signing in. */
const fields = {
  name: text({ fixed: true }),
  type: text({ fixed: true }),
  format: text({ fixed: true }),
  tags: texts(),
  condo: ref('condos', { fixed: true }),
  size: number({ fixed: true }),
  /** Names in the folder of files. */
  key: text({ hidden: true }),
  thumbnailKey: text({ hidden: true }),
};
const address = (base: string, key: string | undefined): string | undefined => key && `${base}/files/${key}`;

const IN_TEXT = /https?:\/\/[^/\s"]+\/files\/([0-9a-f]{40}(?:\.\w+)?)/g;

export type FileRecord = RecordOf<typeof fields>;
export const files = new Collection(
  'files',
  {
    ...fields,
    url: computed(text(), (file: FileRecord, base) => address(base, file.key)),
    thumbnail: computed(text(), (file: FileRecord, base) => address(base, file.thumbnailKey)),
    videoThumbnail: computed(text(), (file: FileRecord, base) =>
      file.type?.startsWith('video') ? address(base, file.thumbnailKey) : undefined,
    ),
    publicId: computed(text(), (file: FileRecord) => file._id),
  },
  {
    readable: () => true,
    // Whoever names a file gets its address.
    nameable: ({ user }, { createdBy, condo }) => createdBy === user._id || has(user, condo, ...MANAGERS),
    unique: [{ fields: ['key'] }],
  },
);

/** A text that shows files, with their present addresses: the service may have moved since it was written. */
export const withFiles = (html: string | undefined, base: string): string | undefined =>
  html?.replace(IN_TEXT, (found, key: string) => (files.one({ key }) && address(base, key)) ?? found);
