/*
 * Takes uploaded files and lets their records be corrected. An upload runs in two steps: `before`
 * reads the multipart body and yields a partial record for each file, then `run` inserts them and
 * answers with what the sender may see.
 */
import type { FastifyInstance } from 'fastify';
import { badRequest } from '../engine/failure';
import { type FileRecord, files } from '../records/files';
import { has, MANAGERS, MEMBERS } from '../records/roles';
import type { Context } from '../serving/context';
import { route, serve } from '../serving/resource';
import { anyone, author, type Rights } from '../serving/rights';
import { receive } from '../serving/uploads';

const upload = (rights: Rights) => ({
  rights,
  before: async (ctx: Context) => {
    if (!ctx.request.isMultipart()) throw badRequest('Files arrive as a multipart form');
    // On the route without a condo in its path, this leaves the file's condo undefined.
    return receive(ctx.request.parts(), { condo: ctx.params['condo'], createdBy: ctx.user._id });
  },
  run: (ctx: Context, _record: unknown, received: Partial<FileRecord>[]) => received.map((file) => ctx.show(files, files.insert(file))),
});

export function serveFiles(app: FastifyInstance): void {
  route(app, 'POST', 'files/upload', upload([anyone]));
  route(app, 'POST', 'condos/:condo/files/upload', upload([...MEMBERS, 'REQUESTER']));
  // Corrections are open to the uploader and to managers of the file's condo.
  serve(app, { collection: files, paths: 'files', rights: { update: [author, ({ user }, file) => has(user, file.condo, ...MANAGERS)] } });
}
