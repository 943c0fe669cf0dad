/*
 * Shows the gate's log as a timeline, filters it by day and priority, and posts new entries. The
 * filter's controls have no effect by themselves: applyFilter turns them into `conditions`, which
 * the timeline's loader adds to each query, and then loads again. Sending asks for a priority,
 * creates the entry and adds it to the timeline at once; afterwards the filter is dropped or,
 * without one, newer entries are fetched.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Composer } from '@app/components/composer/composer';
import { DaySteps } from '@app/components/form/day-steps';
import { SelectField } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { TimelineFrame } from '@app/components/list/timeline-frame';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { follow } from '@app/core/events';
import { OnceInThread } from '@app/core/once';
import { SessionService } from '@app/core/session.service';
import { Timeline } from '@app/core/timeline';
import { PlainText } from '@app/components/rich-text/plain-text';
import { FaceDirective } from '@app/directives/face.directive';
import { GateNotebookEvent, NotebookPriority } from '@app/models/gate-notebook-event';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { GateNotebookService } from '@app/services/gate-notebook.service';
import { readWhileOpen } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { Query, withinDays } from '@app/util/query';
import { AUTHOR } from '@app/util/selections';

const PRIORITIES: { value: NotebookPriority; label: string }[] = [
  { value: 'HIGH', label: 'Alta' },
  { value: 'MODERATE', label: 'Moderada' },
  { value: 'LOW', label: 'Baixa' },
  { value: 'ROUTINE', label: 'Rotina' },
];

/** The log in which the managers and the gatekeepers write down what the next shift has to know. */
@Component({
  selector: 'gate-notebook-page',
  imports: [
    Composer,
    DaySteps,
    FaceDirective,
    Header,
    IonBadge,
    IonButton,
    IonContent,
    IonIcon,
    MomentPipe,
    PlainText,
    SelectField,
    TimelineFrame,
  ],
  templateUrl: './gate-notebook-page.html',
  styleUrls: ['../../components/list/messages.scss', './gate-notebook-page.scss'],
})
export class GateNotebookPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly notebook = inject(GateNotebookService);
  private readonly push = inject(PushNotificationService);
  /**
   * Read once, when the page is made. The `!` relies on somebody being signed in by then.
   */
  private readonly user = inject(SessionService).user!;
  protected readonly condo = injectCondo();

  /**
   * The empty value of "Todas" is falsy, so applyFilter adds no condition for it.
   */
  protected readonly priorities = [{ value: '', label: 'Todas' }, ...PRIORITIES];
  protected readonly filter = new FormGroup({ priority: textControl(), date: textControl() });
  protected readonly showFilter = signal(false);
  /** What "Buscar" has taken from the filter: choosing on changes nothing. */
  private readonly conditions = signal<Query>({});
  /**
   * Counts keys, not values, so a condition that isn't wanted has to be left out altogether. `{
   * priority: 'LOW' }` counts as filtered, `{}` doesn't.
   */
  protected readonly isFiltered = computed(() => Object.keys(this.conditions()).length > 0);

  /**
   * `conditions` is read at each call, so any page fetched after a change follows the new filter.
   */
  protected readonly log = new Timeline<GateNotebookEvent>((page, limit) =>
    this.notebook.getGateNotebookEvents(this.condo._id, {
      $populate: [AUTHOR],
      $limit: limit,
      $page: page,
      $sort: '-createdAt',
      ...this.conditions(),
    }),
  );
  private readonly frame = viewChild.required(TimelineFrame);

  protected readonly text = signal('');
  /**
   * Has to stay below `log` and `text`: fields are initialised in order, and this one takes both.
   */
  private readonly once = new OnceInThread(this.log.entries, this.text);

  constructor() {
    // Under a filter no notifications are handed over, as the entries they tell of may not be
    // among those listed.
    readWhileOpen(() => (this.isFiltered() ? [] : this.push.gateNotebookNotifications));
    follow(this.log, 'GATE-NOTEBOOK-CHANGED');
  }

  /**
   * Ionic calls this each time the page comes into view, so returning to it loads the log again
   * under the filter in force.
   */
  ionViewWillEnter(): void {
    void this.load();
  }

  /**
   * An arrow function, so it keeps `this` when handed over as a callback. Unlike a new filter, it
   * empties the list before the answer comes.
   */
  protected readonly reload = (): Promise<void> => {
    this.log.entries.set([]);
    return this.resetFilter();
  };

  protected resetFilter(): Promise<void> {
    this.filter.reset();
    return this.applyFilter();
  }

  protected applyFilter(): Promise<void> {
    const { priority, date } = this.filter.getRawValue();
    // An empty date or priority spreads to nothing. LOW without a day gives `{ priority: 'LOW' }`;
    // a day alone gives one `$and` condition with that day as both start and end.
    this.conditions.set({
      ...(date && { $and: [{ createdAt: withinDays(date, date) }] }),
      ...(priority && { priority }),
    });
    this.showFilter.set(false);
    return this.load();
  }

  /** What is listed stays until the answer comes; older entries would follow the new filter already. */
  private async load(): Promise<void> {
    const { status, hasOlder } = this.log;
    status.setAsDownloading();
    hasOlder.set(false);
    // A refresh that yields false is an error only if the status is still downloading. If
    // something else has settled the status meanwhile, that stands.
    if (await this.log.refresh()) {
      this.frame().toEnd();
    } else if (status.isDownloading()) {
      status.setAsError();
    }
  }

  protected async send(): Promise<void> {
    // Kept from before the dialog, so the request has the text as it was on sending, and the
    // comparison below can tell whether the person has typed on.
    const description = this.text();
    // Offers the lowest priority first. The list is copied because reverse() works in place and
    // would turn the shared constant round too.
    const priority = await this.dialogs.choose({
      title: 'Adicionar registro',
      message: 'Selecione a prioridade do registro',
      choices: [...PRIORITIES].reverse(),
      submit: 'Confirmar',
      missing: 'Selecione a prioridade do ocorrido e tente novamente!',
    });
    if (!priority) {
      return;
    }
    const entry = { description, type: 'MESSAGE', priority } as const;
    const outcome = await this.actions.run({
      request: () => this.notebook.create(this.condo._id, new Draft(() => entry, this.once)),
      failure: 'Não foi possível registrar sua mensagem, verifique sua conexão e tente novamente',
    });
    if (outcome.done) {
      this.once.answered(entry);
      const { role } = this.user;
      // The entry is shown without being fetched again, so its author and role are filled in here
      // from the signed-in user. Listed entries get their author through `$populate`.
      this.log.add(Object.assign(outcome.value, { role: role ?? '', createdBy: this.user }));
      this.frame().toEnd();
      // Whoever is typing the next entry by now goes on.
      if (this.text() === description) {
        this.text.set('');
      }
      // Looks at the controls, not at `conditions`, so a choice not yet applied is cleared as
      // well. Without the reset, a new ROUTINE entry would stand in a list filtered by HIGH.
      if (Object.values(this.filter.value).some(Boolean)) {
        await this.resetFilter();
      } else {
        // Brings what others have written meanwhile.
        await this.log.catchUp();
      }
    }
  }
}
