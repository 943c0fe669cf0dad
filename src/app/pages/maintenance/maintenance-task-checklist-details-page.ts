/*
 * Shows the checklist of a recorded execution, item by item, with an icon for whether it conformed
 * and the remarks if there are any. It only reads the task it was given and sends no request. The
 * status of an entry sets a class, which switches one colour variable that both the heading and
 * the icon use.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { MaintenanceTask } from '@app/models/maintenance-task';

/** How each item of a checklist was found. */
@Component({
  selector: 'page-maintenance-task-checklist-details',
  imports: [Group, Header, IonContent, IonIcon],
  template: `
    <app-header title="Detalhes do checklist" />
    <ion-content>
      <app-group>
        @for (entry of task().checklist.items; track $index) {
          <article [class.conform]="entry.status">
            <h3>
              {{ entry.item }}
              <ion-icon
                role="img"
                [name]="entry.status ? 'checkmark-circle' : 'close-circle'"
                [attr.aria-label]="entry.status ? 'Em conformidade' : 'Não conformidade'"
              />
            </h3>
            @if (entry.obs) {
              <p>Observações: {{ entry.obs }}</p>
            }
          </article>
        }
      </app-group>
    </ion-content>
  `,
  styles: `
    article {
      --status: var(--app-status-red);
      padding: var(--app-space-3) var(--app-space-4);
      overflow-wrap: anywhere;
    }
    .conform {
      --status: var(--app-status-green);
    }
    h3 {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--app-space-3);
      margin: 0;
      /* The colour itself is too light to be read on white. */
      color: color-mix(in srgb, var(--status) 55%, black);
      font-size: var(--app-text);
      font-weight: 600;
    }
    ion-icon {
      flex: none;
      color: var(--status);
      font-size: 1.75rem;
    }
    p {
      margin: 2px 0 0;
      color: black;
      white-space: pre-line;
    }
  `,
})
export class MaintenanceTaskChecklistDetailsPage {
  /**
   * Must arrive with its checklist, as nothing is loaded here. The rows are tracked by position
   * because an entry has no id, and the text won't do as one: the same item can be added twice
   * when an execution is recorded.
   */
  readonly task = input.required<MaintenanceTask>();
}
