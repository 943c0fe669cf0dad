/*
 * Collects a private occurrence together with its recipients and hands it to the save of the base
 * form. The recipients sit in two signals, one for units and one for people, filled once from the
 * edited occurrence or from the opener's choice and then changed by the pickers and the remove
 * methods. The signals hold whole records, while read cuts them down to ids for the draft of the
 * base.
 */
import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { Attachments } from '@app/components/file-picker/attachments';
import { FormFrame } from '@app/components/form/form-frame';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { FaceDirective } from '@app/directives/face.directive';
import { idOf, recordOf, Source } from '@app/models/entity';
import { Occurrence } from '@app/models/occurrence';
import { isManager } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Navigation } from '@app/core/navigation';
import { ResidentFields } from '@app/pages/occurrence/resident-fields';
import { ResidentFormBase } from '@app/pages/occurrence/resident-form-base';

/**
 * An opener may name units, people, both or neither; setViewers turns what is left out into empty
 * lists.
 */
interface Viewers {
  residences?: Source[];
  users?: Source[];
}

/** What a person reports to the management of the condo and, if need be, to some of the neighbours. */
@Component({
  selector: 'private-occurrence-page',
  imports: [
    Attachments,
    CustomLabelsPipe,
    FaceDirective,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    ResidentFields,
  ],
  templateUrl: './private-occurrence-page.html',
  styleUrl: './private-occurrence-page.scss',
})
export class PrivateOccurrencePage extends ResidentFormBase {
  /** Recipients of a new occurrence that the opener has chosen already. */
  readonly viewers = input<Viewers>();

  private readonly navigation = inject(Navigation);
  /**
   * One of the two is enough: a manager gets the choice even where the condo's own answer is no.
   */
  protected readonly canChooseRecipients = this.condo.canCreatePrivateOccurrence() || isManager(this.user);
  protected readonly checkedResidences = signal<Source[]>([]);
  protected readonly checkedUsers = signal<Source[]>([]);
  protected readonly recordOf = recordOf;

  override ngOnInit(): void {
    // The base has to run first, because it is what sets isEditingOccurrence. For an edited
    // occurrence the recipients are in place by then, and setting them again from the input would
    // replace them.
    super.ngOnInit();
    if (!this.isEditingOccurrence) {
      this.setViewers(this.viewers());
    }
  }

  protected override editOccurrence(occurrence: Occurrence): void {
    super.editOccurrence(occurrence);
    // The base calls this before it starts the draft, so the recipients are already set when the
    // draft starts.
    this.setViewers(occurrence.viewers);
  }

  /**
   * The outer default covers an opener that passes nothing, the inner ones a list that is left
   * out.
   */
  private setViewers({ residences = [], users = [] }: Viewers = {}): void {
    this.checkedResidences.set(residences);
    this.checkedUsers.set(users);
  }

  protected async selectResidences(): Promise<void> {
    // The picker leaves out the unit that files the occurrence and those already chosen. This is
    // what keeps duplicates away, since concat below doesn't look for them.
    const residencesToHide = [this.residence.value, ...this.checkedResidences().map(idOf)];
    const picked = await this.navigation.openModal('ResidencePickerModal', { isMultipleSelection: true, residencesToHide });
    if (picked) {
      this.checkedResidences.update((checked) => checked.concat(picked));
    }
  }

  protected async addResident(): Promise<void> {
    const usersToHide = [this.user._id, ...this.checkedUsers().map(idOf)];
    const picked = await this.navigation.openModal('ModalResidentPicker', { usersToHide });
    if (picked) {
      // This picker yields one person at a time. The list is copied, not pushed to, because a
      // signal that gets the same array back tells nobody of the change.
      this.checkedUsers.update((checked) => [...checked, picked]);
    }
  }

  /**
   * Goes by position, not by id: index 1 of three units leaves the first and the third, in a new
   * array.
   */
  protected removeResidence(index: number): void {
    this.checkedResidences.update((checked) => checked.filter((_, position) => position !== index));
  }

  protected removeUser(index: number): void {
    this.checkedUsers.update((checked) => checked.filter((_, position) => position !== index));
  }

  onSubmit(): void {
    void this.save({
      created: 'Ocorrência criada com sucesso',
      notCreated: 'Não foi possível criar esta ocorrência.\nTente novamente.',
      notUpdated: 'Não foi possível atualizar esta ocorrência.\nTente novamente.',
    });
  }

  /**
   * Without a plain text as argument, buildOccurence adds no descriptionHtml. The base calls this
   * for its draft and once more after a successful save, when it needs just the type to close the
   * page.
   */
  protected read() {
    return {
      ...this.buildOccurence(),
      type: 'PRIVATE' as const,
      residence: this.residence.value,
      viewers: { residences: this.checkedResidences().map(idOf), users: this.checkedUsers().map(idOf) },
      params: { commentsModeration: 'NONE' },
    };
  }
}
