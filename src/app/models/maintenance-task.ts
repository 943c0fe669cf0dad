import { Entity, Json, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { User } from './user';

export interface TaskChecklistItem {
  item: string;
  /** Whether it was found as it should be. */
  status: boolean;
  obs: string;
}

export interface TaskChecklist {
  items?: TaskChecklistItem[];
  status?: 'CONFORMITY' | 'NOT_CONFORMITY';
}

/** One execution of a maintenance action. */
export class MaintenanceTask extends Entity {
  condo: Json | string = '';
  comment = '';
  value = 0;
  files: File[] = [];
  createdBy: User | null = null;
  executedAt = '';
  /** The date of the action that it answers. */
  referenceExecutedAt = '';
  checklist: TaskChecklist = {};

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'condo', 'comment', 'value', 'executedAt', 'referenceExecutedAt', 'checklist');
      this.files = listOf(File, data.files);
      this.createdBy = reference(User, data.createdBy);
    }
  }
}
