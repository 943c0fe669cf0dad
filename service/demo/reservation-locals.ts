/*
 * Furnishes a condo with four areas to book, pictures for three of them and a limit on
 * reservations that holds for the condo as a whole. The SVG fragments are put together once, when
 * the module loads; the seeding function has them stored through `scene`, waits for their ids and
 * only then inserts the areas that refer to them. Names and the order of periods matter beyond
 * this place, because the demonstration's bookings find an area by its name and a period by its
 * position within the day. The areas must therefore be there before the bookings are seeded.
 */
import { condos } from '../records/condos';
import { DAY } from '../engine/days';
import { newId } from '../engine/store';
import { type ReservationLocal, reservationLocals } from '../records/reservation-locals';
import { scene } from './pictures';

/**
 * Days count from 0 for Sunday, as `day()` of dayjs does, so these are Sunday, Friday and
 * Saturday.
 */
const WEEKEND = [0, 5, 6];
const WEEK = [0, 1, 2, 3, 4, 5, 6];

/**
 * Draws a table around the centre line `x` with its top at `y`. The leg comes before the cloth,
 * which hides its upper end; the cloth widens from 156 to 176 on its way down.
 */
const table = (x: number, y: number, cloth: string): string =>
  `<ellipse cx="${x}" cy="${y + 92}" rx="70" ry="9" fill="#000" opacity=".12"/><rect x="${x - 6}" y="${y}" width="12" height="90" fill="#868e96"/><path d="M${x - 78} ${y}h156l10 34h-176z" fill="${cloth}"/><ellipse cx="${x}" cy="${y}" rx="78" ry="15" fill="#fff"/>`;
/**
 * Six rows of four bricks, with odd rows moved 14 to the right for the bond. Brick 5 is the second
 * of row 1: x = 92 + 58 + 14 = 164, y = 168 + 42 = 210.
 */
const bricks = Array.from({ length: 24 }, (_, n) => {
  const row = Math.floor(n / 4);
  return `<rect x="${92 + (n % 4) * 58 + (row % 2) * 14}" y="${168 + row * 42}" width="46" height="14" rx="2" fill="#c05621"/>`;
}).join('');
/**
 * Half a sine wave makes the bulbs follow the wire that `HALL` draws: y is 96 at both ends and 142
 * at the sixth bulb in the middle.
 */
const lights = Array.from({ length: 11 }, (_, n) => {
  const x = 40 + n * 72;
  return `<circle cx="${x}" cy="${96 + Math.sin((n / 10) * Math.PI) * 46}" r="9" fill="${n % 2 ? '#ffe066' : '#ffa8a8'}"/>`;
}).join('');

/**
 * SVG paints in the order of the text, so the dark opening must follow the bricks that it covers,
 * and the fire must follow the opening. The fill `url(#sky)` needs an element of that id in the
 * SVG that takes the fragment in.
 */
const GRILL = `<rect width="800" height="500" fill="url(#sky)"/><rect y="330" width="800" height="170" fill="#e9d8a6"/><rect y="322" width="800" height="20" fill="#69db7c"/>
  <path d="M80 430V170l70-60V30h120v80l70 60v260z" fill="#dd6b20"/>${bricks}<path d="M120 330q90-110 180 0v20H120z" fill="#2d3748"/><path d="M150 346q20-50 36-14 20-52 42 0 22-34 40 14z" fill="#f6ad55"/>
  <g stroke="#cbd5e0" stroke-width="5"><path d="M118 322h184M118 336h184"/></g><rect x="66" y="350" width="288" height="16" fill="#718096"/>${table(600, 330, '#e53e3e')}`;
const GARDEN = `<rect width="800" height="500" fill="url(#sky)"/><rect y="300" width="800" height="200" fill="#8ce99a"/><circle cx="130" cy="210" r="90" fill="#2b8a3e"/><rect x="118" y="270" width="24" height="90" fill="#7f4f24"/>
  <circle cx="690" cy="230" r="70" fill="#37b24d"/><rect x="680" y="280" width="20" height="70" fill="#7f4f24"/><path d="M230 190L400 90l170 100z" fill="#c2255c"/><path d="M250 190v220M550 190v220" stroke="#7f4f24" stroke-width="14"/>${table(400, 320, '#ffd43b')}`;
const HALL = `<rect width="800" height="500" fill="#fff4e6"/><rect y="360" width="800" height="140" fill="#d4a373"/><path d="M0 84q400 130 800 0" fill="none" stroke="#5c3d2e" stroke-width="3"/>${lights}
  <rect x="300" y="180" width="200" height="150" fill="#a5d8ff" stroke="#fff" stroke-width="10"/><path d="M400 180v150" stroke="#fff" stroke-width="8"/>${table(150, 320, '#7950f2')}${table(400, 350, '#7950f2')}${table(650, 320, '#7950f2')}`;
const COURT = `<rect width="800" height="500" fill="url(#sky)"/><path d="M0 500L150 240h500l150 260z" fill="#1c7ed6"/><path d="M60 480l120-222h440l120 222zM400 258v222" fill="none" stroke="#fff" stroke-width="6"/><ellipse cx="400" cy="360" rx="80" ry="36" fill="none" stroke="#fff" stroke-width="6"/>
  <path d="M166 300V170M634 300V170" stroke="#495057" stroke-width="8"/><path d="M140 110h70v60h-70zM590 110h70v60h-70z" fill="#fff" stroke="#e8590c" stroke-width="6"/>`;

/**
 * Pairs each day with each span of hours, day by day, and gives each pair an id of its own. Seven
 * days with two spans make 14 periods. Within a day they keep the order of the arguments, on which
 * the bookings rely when they ask for the nth.
 */
const periods = (days: number[], ...hours: [start: string, end: string][]): ReservationLocal['periods'] =>
  days.flatMap((weekDay) => hours.map(([startHour, endHour]) => ({ _id: newId(), weekDay, startHour, endHour })));

/** What people can book. */
export async function seedReservationLocals(condo: string, createdBy: string): Promise<void> {
  // Waiting for the four together means that no area is inserted if one picture fails.
  const [grill, garden, hall, court] = await Promise.all([
    scene('Churrasqueira', GRILL),
    scene('Jardim da churrasqueira', GARDEN),
    scene('Salão de Festas', HALL),
    scene('Quadra', COURT),
  ]);
  // Common settings, which an area spreads first and then overrides, since the later value wins.
  // Times are in milliseconds, like `DAY`.
  const params = {
    minTimeToReserve: 0,
    maxTimeToReserve: 180 * DAY,
    residentCanReserve: true,
    defaulterCannotReserve: true,
    needApproval: false,
    useCondoReservationQuota: true,
    maxActiveReservations: 2,
    blockedDays: [],
  };
  const area = (values: Partial<ReservationLocal>): unknown => reservationLocals.insert({ condo, createdBy, ...values });

  // Blocked days are written day first, as "24/12" shows.
  area({
    name: 'Churrasqueira',
    description: 'Churrasqueira coberta ao lado do jardim, com pia, geladeira e mesa para 20 pessoas.',
    rules: 'Som até as 22h.\nO carvão fica por conta de quem reserva.\nDevolver a grelha limpa e o lixo recolhido.',
    value: 80,
    capacity: 20,
    pictures: [grill._id, garden._id],
    periods: periods(WEEK, ['10:00', '15:00'], ['16:00', '22:00']),
    penalties: [
      { time: 2 * DAY, value: 40 },
      { time: 7 * DAY, value: 20 },
    ],
    checklist: ['Grelha limpa', 'Geladeira vazia e ligada', 'Mesas e cadeiras no lugar', 'Lixo recolhido'],
    params: { ...params, blockedDays: ['01/01', '24/12', '25/12', '31/12'] },
  });
  // One span a day leaves 0 as the only position that a booking can ask for here.
  area({
    name: 'Salão de Festas',
    description: 'Salão climatizado no térreo do bloco A, com cozinha de apoio e dois banheiros.',
    rules: 'A lista de convidados deve estar na portaria até a véspera.\nÉ proibido colar enfeites nas paredes.',
    value: 250,
    capacity: 60,
    pictures: [hall._id],
    periods: periods(WEEKEND, ['10:00', '23:00']),
    penalties: [{ time: 5 * DAY, value: 125 }],
    checklist: ['Chaves entregues', 'Cozinha limpa', 'Ar-condicionado desligado'],
    params: { ...params, minTimeToReserve: 2 * DAY, needApproval: true, maxActiveReservations: 1 },
  });
  area({
    name: 'Quadra',
    description: 'Quadra poliesportiva. Fechada até o fim da pintura do piso.',
    rules: 'Use tênis de sola clara.',
    capacity: 14,
    status: 'DISABLED',
    pictures: [court._id],
    periods: periods(WEEK, ['08:00', '10:00'], ['10:00', '12:00'], ['18:00', '20:00'], ['20:00', '22:00']),
    params,
  });
  // Open from Monday to Friday; position 2 is the evening span from 19:00.
  area({
    name: 'Sala de reuniões',
    description: 'Para assembleias e reuniões da administração.',
    rules: 'Uso da administração.',
    capacity: 30,
    periods: periods([1, 2, 3, 4, 5], ['09:00', '12:00'], ['14:00', '18:00'], ['19:00', '22:00']),
    params: { ...params, residentCanReserve: false },
  });
  // The span is 90 days in milliseconds, not three calendar months.
  condos.set(condo, {
    reservationParams: {
      numberOfSimultaneousReservations: 4,
      timeOfSimultaneousReservations: 3 * 30 * DAY,
      simultaneousReservationsPeriodIsFixed: false,
    },
  });
}
