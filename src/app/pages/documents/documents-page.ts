/*
 * Loads the condo's documents as soon as the page is made, and offers the fixed folders. Opening a
 * folder hands the whole loaded list to the details page, which filters it by tag and so can show
 * something before its own request ends. Late actions and the 'DOCUMENTS-CHANGED' event are wired
 * to bring the list here up to date.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { Placeholders } from '@app/components/list/placeholders';
import { RecordRow } from '@app/components/record-row/record-row';
import { refreshAfterLateActions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { follow } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { CondoDocumentService } from '@app/services/condo-document.service';
import { documentsPage } from '../../../assets/i18n/pt.json';
import { DocumentFolder, FOLDERS } from './document-folders';

/** The folders in which the condo keeps its documents. */
@Component({
  selector: 'documents-page',
  imports: [Group, Header, IonButton, IonContent, IonIcon, PageState, Placeholders, RecordRow],
  templateUrl: './documents-page.html',
})
export class DocumentsPage {
  private readonly condo = injectCondo();
  private readonly documentService = inject(CondoDocumentService);
  private readonly navigation = inject(Navigation);

  protected readonly texts = documentsPage;
  protected readonly folders = FOLDERS;
  protected readonly documents = new Loaded(() => this.documentService.getDocuments(this.condo._id));

  constructor() {
    // `getData` is a field, set before the constructor's body runs, so it can be called here
    // though it's written further down.
    this.getData();
    refreshAfterLateActions(() => void this.documents.refresh());
    follow(this.documents, 'DOCUMENTS-CHANGED');
  }

  protected readonly getData = (): void => void this.documents.load();

  protected openFolder(folder: DocumentFolder): void {
    // Not filtered here: the details page picks the folder's own by `folder.value`. What goes
    // along is the list at this moment, not a live one.
    void this.navigation.push('DocumentsDetailsPage', { folder, documents: this.documents.value() });
  }
}
