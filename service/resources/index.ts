import type { FastifyInstance } from 'fastify';
import { serveCondos } from './condos';
import { serveMembers } from './members';
import { serveNotifications } from './notifications';
import { serveUsers } from './users';

/** Every family of the REST API, below `/api/v1`. */
export const resources: ((app: FastifyInstance) => void)[] = [serveUsers, serveCondos, serveMembers, serveNotifications];
