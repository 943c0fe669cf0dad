import type { FastifyInstance } from 'fastify';
import { serveAccessCodes } from './access-codes';
import { serveAccesses } from './accesses';
import { serveActuators } from './actuators';
import { serveAdvertises } from './advertises';
import { serveCameras } from './cameras';
import { serveChats } from './chats';
import { serveComments } from './comments';
import { serveCondos } from './condos';
import { serveContacts } from './contacts';
import { serveDependents } from './dependents';
import { serveDeviceRequests } from './device-requests';
import { serveFaqs } from './faqs';
import { serveFiles } from './files';
import { serveFinance } from './finance';
import { serveGateNotebook } from './gate-notebook';
import { serveHardwareEvents } from './hardware-events';
import { serveKeys } from './keys';
import { serveViews } from './log-viewed-data';
import { serveLostAndFounds } from './lost-and-founds';
import { serveMaintenance } from './maintenance';
import { serveMaintenanceTickets } from './maintenance-tickets';
import { serveMembers } from './members';
import { serveNotifications } from './notifications';
import { serveOccurrences } from './occurrences';
import { servePanics } from './panics';
import { servePartners } from './partners';
import { servePets } from './pets';
import { serveQrCodes } from './qr-codes';
import { serveRatings } from './ratings';
import { serveReservationLocals } from './reservation-locals';
import { serveReservations } from './reservations';
import { serveResidences } from './residences';
import { serveUserContacts } from './user-contacts';
import { serveUsers } from './users';
import { serveVehicles } from './vehicles';
import { serveVirtualKeys } from './virtual-keys';
import { serveVisitorKeys } from './visitor-keys';

/** Every family of the REST API, below the base of its version. */
export const resources: Record<string, ((app: FastifyInstance) => void)[]> = {
  '/api/v1': [
    serveUsers,
    serveUserContacts,
    serveCondos,
    serveMembers,
    serveResidences,
    serveVehicles,
    servePets,
    serveDependents,
    serveContacts,
    serveOccurrences,
    serveComments,
    serveQrCodes,
    serveGateNotebook,
    serveChats,
    serveViews,
    serveFiles,
    serveNotifications,
    serveVisitorKeys,
    serveAccesses,
    serveReservationLocals,
    serveReservations,
    serveActuators,
    serveCameras,
    serveVirtualKeys,
    serveFaqs,
    servePartners,
    serveKeys,
    serveDeviceRequests,
    serveHardwareEvents,
    serveAccessCodes,
    serveFinance,
    serveMaintenance,
    serveMaintenanceTickets,
    serveAdvertises,
    serveLostAndFounds,
    serveRatings,
  ],
  '/api/v2': [servePanics, serveUserContacts],
};
