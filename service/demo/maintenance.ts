/*
 * Builds maintenance plans, the recurring actions under them and a finished task for each date
 * already answered. `plan` returns the id that `action` needs, so a plan comes before its actions.
 * `action` stores the action with its latest check, marks its due date as alerted and then writes
 * the tasks from the stored record. Days are offsets from today, negative for the past, so the
 * whole schedule moves along with the day on which it runs.
 */
import { DAY, localNow } from '../engine/days';
import {
  dueDateOf,
  type MaintenanceAction,
  maintenanceActions,
  maintenancePlans,
  type MaintenanceTask,
  maintenanceTasks,
} from '../records/maintenance';
import { scene } from './pictures';
import type { Cast } from './posts';

const MACHINES = `<rect width="800" height="500" fill="#dee2e6"/><rect y="380" width="800" height="120" fill="#adb5bd"/><circle cx="300" cy="230" r="120" fill="#495057"/><circle cx="300" cy="230" r="80" fill="#868e96"/><circle cx="300" cy="230" r="22" fill="#212529"/>
  <path d="M180 230v270M420 230v270" stroke="#343a40" stroke-width="8"/><rect x="440" y="190" width="200" height="110" rx="12" fill="#2b8a3e"/><path d="M470 190v110M500 190v110M530 190v110M560 190v110" stroke="#1b5e20" stroke-width="6"/><ellipse cx="560" cy="430" rx="120" ry="22" fill="#1971c2" opacity=".45"/>`;

/** What has to be done in the building again and again: some of it today, some of it late. */
export async function seedMaintenance({ aurora, ana, davi }: Cast): Promise<void> {
  const leak = await scene('Casa de máquinas', MACHINES);
  // Offsets are added to the start of today in local time: moment(-7, 9, 40) is 09:40 seven days
  // ago.
  const moment = (days: number, hour: number, minute = 0): string =>
    localNow().startOf('day').add(days, 'day').hour(hour).minute(minute).toISOString();

  const plan = (name: string, description: string): string =>
    maintenancePlans.insert({ condo: aurora, createdBy: ana, name, description })._id;
  /** `done`: the days, from today, of the dates that were answered, the latest last. */
  const action = (
    maintenancePlan: string,
    hour: number,
    done: number[],
    values: Partial<MaintenanceAction>,
    last: Partial<MaintenanceTask> = {},
  ): void => {
    // Undefined when nothing was answered; the action then gets neither of its check dates, and
    // the loop below writes no task.
    const day = done.at(-1);
    // The action is dated one day before its first answer: [-21, -14, -7] gives day -22. The extra
    // 0 keeps Math.min from returning Infinity on an empty list and gives yesterday. `checkedAt`
    // is when the work was done, 40 minutes after the planned hour kept in `referenceCheckedAt`;
    // an action without a rule has no such reference.
    const inserted = maintenanceActions.insert({
      condo: aurora,
      createdBy: ana,
      createdAt: moment(Math.min(...done, 0) - 1, 10),
      maintenancePlan,
      ...(day !== undefined && { checkedAt: moment(day, hour, 40), referenceCheckedAt: values.rrule && moment(day, hour) }),
      ...values,
    });
    // Taken from the stored record and not from `values`, because some actions pass no checklist
    // while the map below still needs an array.
    const { _id, checklistItems, rrule, value } = inserted;
    // Whoever starts the demonstration isn't greeted by alerts.
    maintenanceActions.set(_id, { alertedOf: dueDateOf(inserted) });
    for (const one of done) {
      // `last` goes only into the task of the latest date. It replaces whole fields, so a
      // checklist given there has to name its items again.
      maintenanceTasks.insert({
        condo: aurora,
        createdBy: davi,
        createdAt: moment(one, hour, 40),
        maintenanceAction: _id,
        executedAt: moment(one, hour, 40),
        referenceExecutedAt: rrule && moment(one, hour),
        value,
        checklist: { items: checklistItems.map((item) => ({ item, status: true, obs: '' })), status: 'CONFORMITY' },
        ...(one === day && last),
      });
    }
  };

  const lifts = plan('Elevadores', 'Limpeza e inspeções dos dois elevadores e da casa de máquinas.');
  const checklistItems = ['Piso limpo e seco', 'Ventilação funcionando', 'Porta trancada'];
  // The planned hour is repeated in `dtstart`, and the two must agree: the first answer then
  // refers to day -21 at 09:00, exactly where the rule starts. In the last task only the item at
  // index 0 fails.
  action(
    lifts,
    9,
    [-21, -14, -7],
    {
      name: 'Limpeza da casa de máquinas',
      description: 'Varrer, tirar o pó dos motores e conferir a ventilação.',
      obs: 'A chave fica na portaria.',
      checklistItems,
      rrule: { freq: 2, interval: 1, dtstart: moment(-21, 9) },
    },
    {
      comment: 'Avisei a empresa dos elevadores.',
      files: [leak._id],
      checklist: {
        items: checklistItems.map((item, n) => ({ item, status: n > 0, obs: n > 0 ? '' : 'Óleo embaixo do motor do elevador 2' })),
        status: 'NOT_CONFORMITY',
      },
    },
  );
  // With no answers yet, the action exists since yesterday and its rule starts in six days at
  // 14:00.
  action(lifts, 14, [], {
    name: 'Inspeção do técnico',
    description: 'Acompanhar a visita mensal da empresa de manutenção e guardar o relatório.',
    value: 480,
    rrule: { freq: 1, interval: 1, dtstart: moment(6, 14) },
  });

  const safety = plan('Segurança', 'Extintores, luzes de emergência e para-raios.');
  action(safety, 10, [-17], {
    name: 'Teste das luzes de emergência',
    description: 'Desligar o disjuntor de cada andar por um minuto e conferir as luzes da escada.',
    checklistItems: ['Bloco A', 'Bloco B', 'Garagem'],
    rrule: { freq: 3, interval: 15, dtstart: moment(-17, 10) },
  });
  action(safety, 8, [-325], {
    name: 'Recarga dos extintores',
    description: 'Pedir a recarga e conferir os lacres na volta.',
    value: 1250,
    rrule: { freq: 0, interval: 1, dtstart: moment(-325, 8) },
  });
  // From before there were rules.
  action(safety, 8, [-100], {
    name: 'Dedetização',
    description: 'Áreas comuns e caixas de gordura.',
    value: 650,
    frequency: 180 * DAY,
  });

  const pool = plan('Piscina', 'Água e casa de bombas.');
  // The rule names two hours a day; yesterday's answer belongs to the later one, which is why both
  // the planned hour and `dtstart` say 16.
  action(pool, 16, [-1], {
    name: 'Medir cloro e pH',
    description: 'Anotar as medidas e corrigir a água se for preciso.',
    checklistItems: ['Cloro entre 1 e 3 ppm', 'pH entre 7,2 e 7,6'],
    rrule: { freq: 4, interval: 1, byhour: [8, 16], dtstart: moment(-1, 16) },
  });
}
