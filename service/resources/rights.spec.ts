/*
 * Sends the calls that the service offers under `/api/` as nine kinds of people, and compares who
 * gets through with a table kept by hand. One service is started from the people and records
 * described below, and a snapshot is taken from which `restore` undoes what a call has changed.
 * `isOpen` makes one call as one role and judges the answer, `short` turns the roles that got
 * through into the words of the table, and the test at the end ties them together. The setup runs
 * while the module loads, so the snapshot holds the records as seeded.
 */
import { expect, it } from 'vitest';
import { WHITE_LABEL } from '../app';
import type { Fields } from '../engine/fields';
import { allTables } from '../engine/store';
import { users } from '../records/users';
import { tokenOf } from '../serving/accounts';
import { start } from '../testing';
import './index';

/*
 * Who may make which call. A new call fails this test until it has a row here, among the others of its path (the rows
 * stand in the order of their paths): the call, and the roles that may make it. ROLES and GROUPS list them.
 *
 * Every parameter of a path is the same id, "one": the condo, its unit, the resident who lives there, and one record of
 * each collection, which that resident made and which points to them. So `condos/:condo/pets/:id` asks for the
 * resident's pet. Where your record needs more to be seen, such as its kind, say so in RECORDS; a parameter that is no
 * id gets its value in VALUES.
 *
 * A call counts as open when it succeeds, or when only its body, which is empty, is refused; a list when it holds
 * something. Rights that depend on the body are a matter for the family's own test.
 */
const ROWS: Record<string, string> = {
  'POST /api/v2/panics/:condo': 'members',
  'GET /api/v2/users/:user/contacts': 'resident',
  'POST /api/v2/users/:user/contacts': 'resident',
  'DELETE /api/v2/users/:user/contacts/:id': 'resident',
  'GET /api/v2/users/:user/contacts/:id': 'resident',
  'PUT /api/v2/users/:user/contacts/:id': 'resident',
  'GET advertises': 'anyone',
  'GET advertises/:id': 'anyone',
  'GET condos': 'anyone',
  'POST condos': 'anyone',
  'GET condos/:condo/accesses': 'staff resident',
  'POST condos/:condo/accesses': 'staff',
  'DELETE condos/:condo/accesses/:id': 'managers',
  'GET condos/:condo/accesses/:id': 'staff resident',
  'PUT condos/:condo/accesses/:id': 'staff',
  'GET condos/:condo/accesses/activeAccesses': 'staff',
  'POST condos/:condo/accesses/generateVisitorDevice/fromGatekeeper': 'staff',
  'POST condos/:condo/accesses/generateVisitorDevice/fromUser': 'members',
  'GET condos/:condo/actuators': 'managers',
  'POST condos/:condo/actuators': 'managers',
  'DELETE condos/:condo/actuators/:id': 'managers',
  'GET condos/:condo/actuators/:id': 'managers',
  'PUT condos/:condo/actuators/:id': 'managers',
  'GET condos/:condo/advertises': 'members',
  'POST condos/:condo/advertises': 'resident neighbour',
  'DELETE condos/:condo/advertises/:id': 'managers resident',
  'GET condos/:condo/advertises/:id': 'members',
  'PUT condos/:condo/advertises/:id': 'managers resident',
  'GET condos/:condo/cameras': 'managers resident neighbour',
  'POST condos/:condo/cameras': 'managers',
  'DELETE condos/:condo/cameras/:id': 'managers',
  'GET condos/:condo/cameras/:id': 'managers resident neighbour',
  'PUT condos/:condo/cameras/:id': 'managers',
  'GET condos/:condo/chats/:chatRoom/messages': 'staff resident',
  'GET condos/:condo/chats/:chatRoom/messages/:id': 'staff resident',
  'GET condos/:condo/chats/:id': 'staff resident',
  'POST condos/:condo/chats/:id/new-message': 'staff resident',
  'PUT condos/:condo/chats/:id/read-all-messages': 'staff resident',
  'PUT condos/:condo/chats/:id/read-message/:message': 'staff resident',
  'GET condos/:condo/chats/get-or-create/:key': 'staff resident',
  'GET condos/:condo/chats/with-unread-messages': 'staff resident',
  'GET condos/:condo/checking-accounts': 'managers',
  'POST condos/:condo/checking-accounts': 'managers',
  'DELETE condos/:condo/checking-accounts/:id': 'managers',
  'GET condos/:condo/checking-accounts/:id': 'managers',
  'PUT condos/:condo/checking-accounts/:id': 'managers',
  'GET condos/:condo/checking-accounts/:id/balance': 'managers',
  'GET condos/:condo/contacts': 'staff',
  'POST condos/:condo/contacts': 'members',
  'DELETE condos/:condo/contacts/:id': 'staff',
  'GET condos/:condo/contacts/:id': 'staff',
  'PUT condos/:condo/contacts/:id': 'staff resident',
  'GET condos/:condo/contacts/:id/lgpd/:field(phones|emails|ids|birthDate)': 'staff',
  'GET condos/:condo/contacts/search': 'staff resident',
  'GET condos/:condo/custom-params': 'managers',
  'POST condos/:condo/custom-params': 'managers',
  'DELETE condos/:condo/custom-params/:id': 'managers',
  'GET condos/:condo/custom-params/:id': 'managers',
  'PUT condos/:condo/custom-params/:id': 'managers',
  'GET condos/:condo/dependents': 'staff',
  'POST condos/:condo/dependents': 'managers',
  'DELETE condos/:condo/dependents/:id': 'managers',
  'GET condos/:condo/dependents/:id': 'staff',
  'PUT condos/:condo/dependents/:id': 'managers',
  'GET condos/:condo/dependents/:id/lgpd/:field(birthDate|phone|cpf|rg)': 'managers resident',
  'GET condos/:condo/device-requests': 'staff janitor',
  'GET condos/:condo/device-requests/:id': 'staff janitor',
  'PUT condos/:condo/device-requests/:id': 'staff janitor',
  'PUT condos/:condo/device-requests/:id/approve': 'staff janitor',
  'PUT condos/:condo/device-requests/:id/cancel': 'staff janitor',
  'PUT condos/:condo/device-requests/:id/reject': 'staff janitor',
  'GET condos/:condo/faqs': 'members',
  'POST condos/:condo/faqs': 'managers',
  'DELETE condos/:condo/faqs/:id': 'managers',
  'GET condos/:condo/faqs/:id': 'members',
  'PUT condos/:condo/faqs/:id': 'managers',
  'POST condos/:condo/files/upload': 'members waiting',
  'GET condos/:condo/finance-transactions': 'managers',
  'POST condos/:condo/finance-transactions': 'managers',
  'DELETE condos/:condo/finance-transactions/:id': 'managers',
  'GET condos/:condo/finance-transactions/:id': 'managers',
  'PUT condos/:condo/finance-transactions/:id': 'managers',
  'POST condos/:condo/finance-transactions/recurrent': 'managers',
  'GET condos/:condo/gate-notebook': 'staff',
  'POST condos/:condo/gate-notebook': 'staff',
  'GET condos/:condo/gate-notebook/:id': 'staff',
  'GET condos/:condo/hardware-events': 'staff',
  'GET condos/:condo/hardware-events/:id': 'staff',
  'GET condos/:condo/keys': 'staff',
  'POST condos/:condo/keys': 'managers',
  'GET condos/:condo/keys/:condoKey/history': 'staff',
  'GET condos/:condo/keys/:condoKey/history/:id': 'staff',
  'DELETE condos/:condo/keys/:id': 'managers',
  'GET condos/:condo/keys/:id': 'staff',
  'PUT condos/:condo/keys/:id': 'managers',
  'PUT condos/:condo/keys/:id/borrow': 'staff',
  'PUT condos/:condo/keys/:id/return': 'staff',
  'PUT condos/:condo/linear/config': 'managers',
  'GET condos/:condo/linear/fastQrCode': 'managers resident neighbour',
  'GET condos/:condo/log-viewed-data': 'managers',
  'POST condos/:condo/log-viewed-data': 'members',
  'GET condos/:condo/log-viewed-data/:id': 'managers',
  'GET condos/:condo/lost-and-founds': 'members',
  'POST condos/:condo/lost-and-founds': 'staff janitor',
  'DELETE condos/:condo/lost-and-founds/:id': 'managers',
  'GET condos/:condo/lost-and-founds/:id': 'members',
  'PUT condos/:condo/lost-and-founds/:id': 'staff janitor',
  'PUT condos/:condo/lost-and-founds/:id/withdraw': 'staff janitor',
  'GET condos/:condo/maintenance-action': 'managers janitor',
  'POST condos/:condo/maintenance-action': 'managers janitor',
  'DELETE condos/:condo/maintenance-action/:id': 'managers',
  'GET condos/:condo/maintenance-action/:id': 'staff janitor',
  'PUT condos/:condo/maintenance-action/:id': 'managers',
  'GET condos/:condo/maintenance-action/:id/referenceDates': 'staff janitor',
  'GET condos/:condo/maintenance-plan': 'managers janitor',
  'POST condos/:condo/maintenance-plan': 'managers janitor',
  'DELETE condos/:condo/maintenance-plan/:id': 'managers',
  'GET condos/:condo/maintenance-plan/:id': 'managers janitor',
  'PUT condos/:condo/maintenance-plan/:id': 'managers',
  'GET condos/:condo/maintenance-task': 'managers janitor',
  'POST condos/:condo/maintenance-task': 'staff janitor',
  'DELETE condos/:condo/maintenance-task/:id': 'managers resident',
  'GET condos/:condo/maintenance-task/:id': 'managers janitor',
  'PUT condos/:condo/maintenance-task/:id': 'managers resident',
  'GET condos/:condo/maintenance-ticket': 'staff janitor resident',
  'POST condos/:condo/maintenance-ticket': 'members',
  'DELETE condos/:condo/maintenance-ticket/:id': 'managers',
  'GET condos/:condo/maintenance-ticket/:id': 'staff janitor resident',
  'PUT condos/:condo/maintenance-ticket/:id': 'managers resident',
  'GET condos/:condo/maintenance-ticket/:maintenanceTicket/maintenanceTicketStatus': 'staff janitor resident',
  'POST condos/:condo/maintenance-ticket/:maintenanceTicket/maintenanceTicketStatus': 'managers janitor',
  'GET condos/:condo/maintenance-ticket/:maintenanceTicket/maintenanceTicketStatus/:id': 'staff janitor resident',
  'GET condos/:condo/occurrences': 'managers resident',
  'POST condos/:condo/occurrences': 'members',
  'DELETE condos/:condo/occurrences/:id': 'managers resident',
  'GET condos/:condo/occurrences/:id': 'managers resident',
  'PUT condos/:condo/occurrences/:id': 'resident',
  'DELETE condos/:condo/occurrences/:id/like': 'managers resident',
  'PUT condos/:condo/occurrences/:id/like': 'managers resident',
  'PUT condos/:condo/occurrences/:id/votes/:choice/vote': 'managers resident',
  'GET condos/:condo/occurrences/:occurrence/comments': 'managers resident',
  'POST condos/:condo/occurrences/:occurrence/comments': 'managers resident',
  'DELETE condos/:condo/occurrences/:occurrence/comments/:id': 'resident',
  'GET condos/:condo/occurrences/:occurrence/comments/:id': 'managers resident',
  'PUT condos/:condo/occurrences/:occurrence/comments/:id': 'resident',
  'DELETE condos/:condo/occurrences/:occurrence/comments/:id/like': 'managers resident',
  'PUT condos/:condo/occurrences/:occurrence/comments/:id/like': 'managers resident',
  'PUT condos/:condo/package/:id/close/qrcode': 'resident',
  'GET condos/:condo/pets': 'staff',
  'POST condos/:condo/pets': 'managers',
  'DELETE condos/:condo/pets/:id': 'managers',
  'GET condos/:condo/pets/:id': 'staff',
  'PUT condos/:condo/pets/:id': 'managers',
  'GET condos/:condo/rating-local': 'members',
  'POST condos/:condo/rating-local': 'managers',
  'DELETE condos/:condo/rating-local/:id': 'managers',
  'GET condos/:condo/rating-local/:id': 'members',
  'PUT condos/:condo/rating-local/:id': 'managers',
  'GET condos/:condo/rating-local/:ratingLocal/rating': 'managers',
  'POST condos/:condo/rating-local/:ratingLocal/rating': 'members',
  'GET condos/:condo/rating-local/:ratingLocal/rating/:id': 'managers',
  'GET condos/:condo/reservation-locals': 'members',
  'POST condos/:condo/reservation-locals': 'managers',
  'DELETE condos/:condo/reservation-locals/:id': 'managers',
  'GET condos/:condo/reservation-locals/:id': 'members',
  'PUT condos/:condo/reservation-locals/:id': 'managers',
  'PUT condos/:condo/reservation-locals/:id/disable': 'managers',
  'PUT condos/:condo/reservation-locals/:id/enable': 'managers',
  'POST condos/:condo/reservation-locals/:reservationLocal/reservations': 'staff resident neighbour',
  'DELETE condos/:condo/reservation-locals/:reservationLocal/reservations/:id': 'managers',
  'GET condos/:condo/reservation-locals/:reservationLocal/reservations/:id': 'staff janitor resident',
  'PUT condos/:condo/reservation-locals/:reservationLocal/reservations/:id': 'managers',
  'PUT condos/:condo/reservation-locals/:reservationLocal/reservations/:id/approve': 'staff janitor',
  'PUT condos/:condo/reservation-locals/:reservationLocal/reservations/:id/cancel': 'staff janitor resident',
  'PUT condos/:condo/reservation-locals/:reservationLocal/reservations/:id/check-in': 'staff janitor',
  'PUT condos/:condo/reservation-locals/:reservationLocal/reservations/:id/check-out': 'staff janitor',
  'GET condos/:condo/reservations': 'staff janitor resident',
  'GET condos/:condo/reservations/:id': 'staff janitor resident',
  'GET condos/:condo/residences': 'members',
  'POST condos/:condo/residences': 'managers',
  'DELETE condos/:condo/residences/:id': 'managers',
  'GET condos/:condo/residences/:id': 'members',
  'PUT condos/:condo/residences/:id': 'managers',
  'PUT condos/:condo/residences/:id/documents': 'managers resident',
  'DELETE condos/:condo/residences/:id/documents/:file': 'managers resident',
  'PUT condos/:condo/residences/:id/emergency-contacts': 'managers resident',
  'PUT condos/:condo/residences/:id/panic-events': 'managers resident',
  'GET condos/:condo/residences/:id/users': 'staff janitor resident',
  'DELETE condos/:condo/residences/:id/users/:user': 'managers resident',
  'PUT condos/:condo/residences/:id/users/:user': 'managers resident',
  'PUT condos/:condo/residences/:id/users/:user/approve': 'members',
  'PUT condos/:condo/residences/:id/users/:user/reject': 'managers resident',
  'PUT condos/:condo/residences/:id/users/:user/voter': 'managers resident',
  'DELETE condos/:condo/residences/:id/voter': 'managers resident',
  'GET condos/:condo/residences/:residence/dependents': 'staff resident',
  'POST condos/:condo/residences/:residence/dependents': 'managers resident',
  'DELETE condos/:condo/residences/:residence/dependents/:id': 'managers resident',
  'GET condos/:condo/residences/:residence/dependents/:id': 'staff resident',
  'PUT condos/:condo/residences/:residence/dependents/:id': 'managers resident',
  'GET condos/:condo/residences/:residence/dependents/:id/lgpd/:field(birthDate|phone|cpf|rg)': 'managers resident',
  'GET condos/:condo/residences/:residence/device-requests': 'resident',
  'POST condos/:condo/residences/:residence/device-requests': 'staff janitor resident',
  'GET condos/:condo/residences/:residence/device-requests/:id': 'resident',
  'PUT condos/:condo/residences/:residence/device-requests/:id/cancel': 'resident',
  'GET condos/:condo/residences/:residence/hardware-events': 'staff resident',
  'GET condos/:condo/residences/:residence/hardware-events/:id': 'staff resident',
  'GET condos/:condo/residences/:residence/pets': 'staff resident',
  'POST condos/:condo/residences/:residence/pets': 'managers resident',
  'DELETE condos/:condo/residences/:residence/pets/:id': 'managers resident',
  'GET condos/:condo/residences/:residence/pets/:id': 'staff resident',
  'PUT condos/:condo/residences/:residence/pets/:id': 'managers resident',
  'GET condos/:condo/residences/:residence/vehicles': 'staff resident',
  'POST condos/:condo/residences/:residence/vehicles': 'managers resident',
  'DELETE condos/:condo/residences/:residence/vehicles/:id': 'managers resident',
  'GET condos/:condo/residences/:residence/vehicles/:id': 'staff resident',
  'PUT condos/:condo/residences/:residence/vehicles/:id': 'managers',
  'PUT condos/:condo/residences/:unit/device-requests/:id': 'resident',
  'GET condos/:condo/residences/identification': 'members waiting',
  'GET condos/:condo/users': 'members',
  'POST condos/:condo/users': 'managers resident neighbour',
  'DELETE condos/:condo/users/:id': 'managers resident',
  'GET condos/:condo/users/:id': 'members',
  'DELETE condos/:condo/users/:id/admins': 'managers',
  'PUT condos/:condo/users/:id/admins': 'managers',
  'PUT condos/:condo/users/:id/approve': 'managers',
  'PUT condos/:condo/users/:id/condoResidenceAttributes': 'managers resident',
  'DELETE condos/:condo/users/:id/gatekeeper': 'managers',
  'PUT condos/:condo/users/:id/gatekeeper': 'managers',
  'DELETE condos/:condo/users/:id/janitor': 'managers',
  'PUT condos/:condo/users/:id/janitor': 'managers',
  'GET condos/:condo/users/:id/lgpd/:field(email|phones|ids|birthDate)': 'staff',
  'PUT condos/:condo/users/:id/owners': 'managers',
  'GET condos/:condo/users/:id/residences': 'members',
  'PUT condos/:condo/users/:user': 'managers resident',
  'GET condos/:condo/vehicles': 'staff',
  'POST condos/:condo/vehicles': 'staff',
  'DELETE condos/:condo/vehicles/:id': 'managers',
  'GET condos/:condo/vehicles/:id': 'staff',
  'PUT condos/:condo/vehicles/:id': 'managers',
  'GET condos/:condo/virtual-keys': 'managers resident neighbour',
  'POST condos/:condo/virtual-keys': 'managers',
  'DELETE condos/:condo/virtual-keys/:id': 'managers',
  'GET condos/:condo/virtual-keys/:id': 'managers resident neighbour',
  'PUT condos/:condo/virtual-keys/:id': 'managers',
  'PUT condos/:condo/virtual-keys/:id/trigger': 'managers resident neighbour',
  'GET condos/:id': 'members',
  'PUT condos/:id': 'managers',
  'PUT files/:id': 'managers resident',
  'POST files/upload': 'anyone',
  'GET partners': 'anyone',
  'GET partners/:id': 'anyone',
  'GET partners/:id/lgpd/:field(emails|phones)': 'anyone',
  'PUT qr-code/resident': 'members',
  'POST users': 'everybody',
  'GET users/:email/reactivate': 'everybody',
  'GET users/:email/reset': 'everybody',
  'PUT users/:id': 'resident',
  'PUT users/:id/defaultCondo/:default': 'resident',
  'GET users/:person/notifications': 'resident',
  'PUT users/:person/notifications': 'resident',
  'GET users/:person/notifications/:id': 'resident',
  'GET users/:user/contacts': 'resident',
  'POST users/:user/contacts': 'resident',
  'DELETE users/:user/contacts/:id': 'resident',
  'GET users/:user/contacts/:id': 'resident',
  'PUT users/:user/contacts/:id': 'resident',
  'PUT users/activate': 'everybody',
  'GET users/invitation': 'everybody',
  'DELETE users/me': 'admin gatekeeper janitor resident neighbour waiting stranger',
  'GET users/me': 'anyone',
  'PUT users/me/password': 'anyone',
};
/**
 * The keys are names of collections, not of paths: `maintenance-actions` here,
 * `maintenance-action` in the calls. What stands here is laid over the generated record. A record
 * that a call can't find, or that a list leaves out, makes the call look closed to people who may
 * make it, so these values have to bring it into view: a chat has unread messages on both sides, a
 * private occurrence names the resident's unit among its viewers, and its vote has the id that
 * `:choice` gets.
 */
const RECORDS: Record<string, object> = {
  accesses: { status: 'APPROVED', inDate: '2026-01-01T12:00:00.000Z' },
  advertises: { public: true },
  chats: { agentUnreadMessagesCount: 1, userUnreadMessagesCount: 1 },
  contacts: { ids: [{ type: 'RG', number: '1' }] },
  'maintenance-actions': { rrule: { freq: 1, dtstart: '2026-01-01T12:00:00.000Z' } },
  occurrences: { type: 'PRIVATE', subType: 'DELIVERY', viewers: { users: [], residences: ['one'] }, votes: [{ _id: 'one' }] },
  reservations: { status: 'PENDING', startDate: '2026-01-01T10:00:00.000Z' },
};
/**
 * Looked up by the name of the parameter, here for `chats/get-or-create/:key`. A parameter with a
 * list of choices, such as `:field(phones|emails)`, needs no entry, as its first choice is taken
 * before this table is asked.
 */
const VALUES: Record<string, string> = { key: 'one-one-one' };

/**
 * The order carries meaning, because GROUPS cuts its lists from it by position: a role put in
 * between changes who falls into them. Except for `resident`, whose user is `one`, and `nobody`,
 * who has none and so sends no token, each name is also the id of a user in PEOPLE.
 */
const ROLES = [
  'manager',
  'admin',
  'gatekeeper',
  'janitor',
  'resident', // who made the record and lives in its unit
  'neighbour', // lives in another unit
  'waiting', // for the approval of the condo and of the unit's owner
  'stranger', // the manager of another condo
  'nobody', // not signed in
];
/**
 * From the widest to the narrowest, since `short` takes the first group that fits. With `managers`
 * on top, a call open to the first three roles would be written `managers gatekeeper` instead of
 * `staff`.
 */
const GROUPS: Record<string, string[]> = {
  everybody: ROLES,
  anyone: ROLES.slice(0, 8),
  members: ROLES.slice(0, 6),
  staff: ROLES.slice(0, 3),
  managers: ROLES.slice(0, 2),
};

/**
 * The keys become the ids of the users. The resident is called `one` because parameters get that
 * id, so `users/:id` and the links of the records lead to this person. The neighbour shares the
 * condo but not the unit. The stranger owns another condo and has a home there, so a right that is
 * checked without regard to the condo shows up as an open call.
 */
const PEOPLE: Record<string, object> = {
  manager: { condosOwner: ['one'] },
  admin: { condosAdmin: ['one'] },
  gatekeeper: { condosGatekeeper: ['one'] },
  janitor: { condosJanitor: ['one'] },
  one: { condos: ['one'], residencesUser: ['one'], residencesVoter: ['one'] },
  neighbour: { condos: ['one'], residencesUser: ['two'], residencesVoter: ['two'] },
  waiting: { condosRequester: ['one'], residencesRequester: ['one'] },
  stranger: { condosOwner: ['other'], residencesUser: ['far'], residencesVoter: ['far'] },
};

const seed: Record<string, object[]> = {};
// Goes through the collections themselves, so a new one gets its record without a change here.
// Every field of the kind `ref` is set to `one`, whatever it points to; that works because each
// collection holds a record of that id.
for (const { name, fields } of allTables()) {
  // Looks at the top level alone. An id deeper down, such as the one in `viewers` of an
  // occurrence, has to come from RECORDS.
  const links = Object.entries(fields as Fields).flatMap(([field, { kind }]) => (kind === 'ref' ? [[field, 'one']] : []));
  seed[name] = [{ ...Object.fromEntries(links), _id: 'one', ...RECORDS[name] }];
}
/**
 * The three lists written out here replace the generated ones of the same name, as condos, units
 * and people have to differ from each other. The condos have their switches on, so that a refusal
 * comes from the role and not from a feature that is off. Units `one` and `two` lie in condo
 * `one`, and `far` in `other`. An email equals the id, so `users/:email/reset` gets the
 * resident's. `defaultCondo` is `one` even for the stranger, and must not count as belonging
 * there.
 */
const service = await start({
  ...seed,
  condos: ['one', 'other'].map((_id) => ({
    _id,
    name: _id,
    whiteLabel: WHITE_LABEL,
    params: { gateChat: 'ENABLED', virtualKey: 'ENABLED', cameras: 'ENABLED' },
    linear: { enabled: true, residentQrCode: true },
    hardwareParams: { residentPrintedQrCode: true },
  })),
  residences: Object.entries({ one: 'one', two: 'one', far: 'other' }).map(([_id, condo]) => ({ _id, condo, identification: _id })),
  users: Object.entries(PEOPLE).map(([_id, lists]) => ({
    _id,
    firstName: _id,
    email: _id,
    birthDate: '1990-01-01',
    defaultCondo: 'one',
    ...lists,
  })),
});

/** Puts every record back as it was. */
const restore = ((before) => () => {
  // The snapshot is taken once, after the service has started and before the first call. Each run
  // goes back to it, so nothing adds up from role to role.
  for (const [collection, records] of before) {
    // Takes away what a call has added. The list is copied first, because loading changes the
    // collection that is being walked through.
    for (const { _id } of [...collection.all()]) if (!records.has(_id)) collection.load(_id, undefined);
    // Brings back what was changed or deleted. Records are compared by identity, which relies on a
    // change putting a new object in the place of the old one: a record edited in place would pass
    // as untouched.
    for (const [id, record] of records) if (collection.get(id) !== record) collection.load(id, record);
  }
})([...allTables()].map((collection) => [collection, new Map([...collection.all()].map((one) => [one._id, one]))] as const));

/**
 * The answer hangs on the records as they are now, so the caller has to restore them after a call
 * that may write. GET goes without a body because `fetch` refuses one there.
 */
async function isOpen(method: string, path: string, role: string): Promise<boolean> {
  const person = users.get(role === 'resident' ? 'one' : role);
  // Fills in the parameters. `condos/:condo/users/:id/lgpd/:field(email|phones|ids|birthDate)`
  // becomes `condos/one/users/one/lgpd/email`: `:condo` and `:id` have no entry in VALUES and fall
  // back to `one`, and `:field` takes the first choice within its brackets. The pattern runs on to
  // the last closing bracket of the path, so it fits paths with one such list.
  const answer = await fetch(
    service.url + path.replace(/:(\w+)(?:\((\w+).*\))?/g, (_, parameter: string, first?: string) => first ?? VALUES[parameter] ?? 'one'),
    {
      method,
      headers: {
        'x-white-label': WHITE_LABEL,
        'content-type': 'application/json',
        ...(person && { authorization: `Bearer ${tokenOf(person)}` }),
      },
      body: method === 'GET' || method === 'DELETE' ? undefined : '{}',
    },
  );
  // A list may leave out what the asker has no business with instead of refusing. `GET
  // condos/:condo/reservations` is allowed to the members, but its `within` keeps the booking from
  // the neighbour, who gets `[]`; the table therefore has `staff janitor resident` for it.
  const isEmpty = (await answer.text()) === '[]';
  // A crash must stop the test. Without this a 500 would pass for an open call, since it isn't
  // among the statuses of refusal below.
  if (answer.status >= 500) throw new Error(`${method} ${path} failed for "${role}"`);
  // Other refusals count as open, such as 400 for missing values or 409 for a record in the wrong
  // state: they come from what was sent or stored, not from who asked. 404 counts as closed, which
  // is why the seed needs a record behind each id.
  return ![401, 403, 404].includes(answer.status) && !isEmpty;
}

/** The roles in as few words as they take. */
function short(roles: string[]): string {
  // The first group whose roles are all there. Manager, admin, gatekeeper and resident fail for
  // `everybody`, `anyone` and `members`, fit `staff`, and come out as `staff resident`. Every
  // group has the manager in it, so without that role nothing fits and the roles are listed one by
  // one, as for `DELETE users/me`.
  const group = Object.keys(GROUPS).find((name) => GROUPS[name]!.every((role) => roles.includes(role)));
  // What the group doesn't cover follows in the order of `roles`, which the test fills in the
  // order of ROLES, so equal rights give equal text. No role at all gives an empty text.
  return [...(group ? [group] : []), ...roles.filter((role) => !group || !GROUPS[group]!.includes(role))].join(' ');
}

// The limit of five minutes leaves room for the calls that write: they are made one at a time,
// nine for each, with the records put back in between.
it('opens each call to those who need it, and to nobody else', async () => {
  const open: Record<string, string> = {};
  // The calls come from the service itself, as a method and a path with a space between, so a new
  // one is tried without being listed first.
  for (const [method, path] of service.calls.map((call) => call.split(' ') as [string, string])) {
    if (method === 'HEAD' || !path.startsWith('/api/')) continue;
    let roles: string[] = [];
    if (method === 'GET') {
      // Reading is taken to change nothing, so all roles ask at once and no `restore` follows. The
      // answers stand in the order of ROLES, whichever came first, so the index finds the role.
      const answers = await Promise.all(ROLES.map((role) => isOpen(method, path, role)));
      roles = ROLES.filter((_, index) => answers[index]);
    } else {
      // One role after the other, never at once: if the manager deletes the pet, the admin who
      // comes next must find it again, or a 404 would make the call look closed to them.
      for (const role of ROLES) {
        if (await isOpen(method, path, role)) roles.push(role);
        restore();
      }
    }
    // Calls under `/api/v2/` keep their prefix, so they can't overwrite their namesakes, such as
    // `GET users/:user/contacts`, which have rows of their own.
    open[`${method} ${path.replace('/api/v1/', '')}`] = short(roles);
  }
  // Compares both ways: a call without a row fails, and so does a row whose call is gone or whose
  // roles differ. The order of the rows doesn't matter to the comparison.
  expect(open).toEqual(ROWS);
}, 300_000);
