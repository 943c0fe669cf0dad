/*
 * Shows who has seen one document and when, a page at a time. A Timeline holds the rows and calls
 * back with a page number and a limit, which become one query to the log service. Loading starts
 * in ngOnInit, and refresh reports a falsy result in a failure dialog.
 */
import { MomentPipe } from '@app/pipes/moment.pipe';
import { Component, inject, input, OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { TimelineFrame } from '@app/components/list/timeline-frame';
import { Occurrence } from '@app/models/occurrence';
import { Dialogs } from '@app/core/dialogs';
import { LogViewedDataService } from '@app/services/log-viewed-data.service';
import { Timeline } from '@app/core/timeline';

interface View {
  _id: string;
  user?: { firstName?: string; lastName?: string };
  /** The first time. */
  createdAt: string;
  /** The last one, when there was more than one. */
  updatedAt?: string;
}

/**
 * Goes two levels deep: the user's name fields, and inside the user the picture with the fields
 * listed here.
 */
const VIEWER = {
  path: 'user',
  select: 'firstName lastName picture',
  populate: [{ path: 'picture', select: 'url publicId format type thumbnail' }],
};

/** Who has seen an occurrence, and when. */
@Component({
  selector: 'show-data-views',
  imports: [Group, MomentPipe, Header, IonContent, IonIcon, TimelineFrame],
  templateUrl: './show-data-views.html',
  styleUrl: './show-data-views.scss',
})
export class ShowDataViews implements OnInit {
  readonly condoId = input.required<string>();
  readonly model = input.required<string>();
  readonly occurrence = input.required<Occurrence>();

  private readonly dialogs = inject(Dialogs);
  private readonly log = inject(LogViewedDataService);

  /**
   * The inputs are read inside the callback, not while the field is built: a required input throws
   * when it is read before Angular has set it.
   */
  protected readonly views = new Timeline<View>((page, limit) =>
    this.log.get<View>(this.condoId(), {
      $select: 'user createdAt updatedAt',
      $populate: [VIEWER],
      documentId: this.occurrence()._id,
      model: this.model(),
      $limit: limit,
      $page: page,
    }),
  );

  ngOnInit(): void {
    void this.views.load();
  }

  /**
   * An arrow function in a field keeps its "this" when it is handed over as a value.
   */
  protected readonly refresh = async (): Promise<void> => {
    if (!(await this.views.refresh())) {
      await this.dialogs.failure('Não foi possível atualizar os logs de visualização.');
    }
  };
}
