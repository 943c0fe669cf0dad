import type { FastifyInstance } from 'fastify';
import { serveComments } from './comments';
import { serveCondos } from './condos';
import { serveContacts } from './contacts';
import { serveFiles } from './files';
import { serveViews } from './log-viewed-data';
import { serveMembers } from './members';
import { serveNotifications } from './notifications';
import { serveOccurrences } from './occurrences';
import { serveResidences } from './residences';
import { serveUsers } from './users';

/** Every family of the REST API, below `/api/v1`. */
export const resources: ((app: FastifyInstance) => void)[] = [
  serveUsers,
  serveCondos,
  serveMembers,
  serveResidences,
  serveContacts,
  serveOccurrences,
  serveComments,
  serveViews,
  serveFiles,
  serveNotifications,
];
