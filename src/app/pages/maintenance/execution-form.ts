import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { File } from '@app/models/file';
import { MaintenanceAction } from '@app/models/maintenance-action';
import { TaskChecklist } from '@app/models/maintenance-task';
import dayjs from '@app/util/dayjs';
import { DAY, dayAtTimeOf } from '@app/util/dates';
import { amountIn } from '@app/util/money';

const entryOf = (item: string, isExtra = false) => ({
  item,
  /** Added on the spot: it may go again, and doesn't count for the conformity. */
  isExtra,
  group: new FormGroup({ status: new FormControl(false, { nonNullable: true }), obs: textControl() }),
});
export type ChecklistEntry = ReturnType<typeof entryOf>;

/** What is recorded of an execution, and what the service gets of it. */
export class ExecutionForm {
  private readonly opened = dayjs();
  readonly group = new FormGroup({
    executedAt: new FormControl(this.opened.format(DAY), { nonNullable: true, validators: Validators.required }),
    /** One of the dates of the action, as the service writes it. */
    referenceCheckedAt: textControl(),
    value: textControl(),
    comment: textControl(),
  });
  readonly files = signal<File[]>([]);
  readonly checklist = signal<readonly ChecklistEntry[]>([]);

  constructor(private readonly action: MaintenanceAction) {
    this.checklist.set(action.checklistItems.map((item) => entryOf(item)));
  }

  addItem(item: string): void {
    this.checklist.update((entries) => [...entries, entryOf(item, true)]);
  }

  removeItem(entry: ChecklistEntry): void {
    this.checklist.update((entries) => entries.filter((other) => other !== entry));
  }

  isConform(): boolean {
    return this.checklist().every(({ isExtra, group }) => isExtra || group.value.status);
  }

  task() {
    const { executedAt, referenceCheckedAt, value, comment } = this.group.getRawValue();
    const checklist: TaskChecklist = {
      items: this.checklist().map(({ item, group }) => ({ item, ...group.getRawValue() })),
      status: this.isConform() ? 'CONFORMITY' : 'NOT_CONFORMITY',
    };
    return {
      comment,
      files: this.files().map(({ _id }) => _id),
      // The day is picked; the time is that of the form.
      executedAt: dayAtTimeOf(executedAt, this.opened),
      value: Math.abs(amountIn(value)),
      maintenanceAction: this.action._id,
      checklist,
      ...(referenceCheckedAt && { referenceExecutedAt: referenceCheckedAt }),
    };
  }
}
