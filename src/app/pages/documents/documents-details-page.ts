/*
 * Lists one folder's documents from two sources: what the opener hands over, shown first, and the
 * condo's full list, which is fetched and cut down to the folder's tag. `listed` holds the result;
 * `rows` derives from it and from the chosen order, so additions, removals and refreshes just
 * change `listed` and the sorting follows. Uploads run in the shared `DocumentUpload`, removals
 * through `Actions`, and both touch the list only after the request has ended well. Pictures,
 * films and sound go to the viewer, other files to a download or, on iOS, a link.
 */
import { Component, computed, inject, input, OnInit } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { map } from 'rxjs';
import { AddButton } from '@app/components/add-button/add-button';
import { FileViewer } from '@app/components/files/file-viewer';
import { SelectField } from '@app/components/form/select-field';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { LoadingMore } from '@app/components/list/loading-more';
import { PageState } from '@app/components/list/page-state';
import { RecordRow } from '@app/components/record-row/record-row';
import { Actions, refreshAfterLateActions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { GrowingList } from '@app/core/growing-list';
import { SessionService } from '@app/core/session.service';
import { WholeList } from '@app/core/whole-list';
import { safeAddress } from '@app/device/browser';
import { chooseFile } from '@app/device/file-chooser';
import { isIos } from '@app/device/platform';
import { NearDirective } from '@app/directives/near.directive';
import { File } from '@app/models/file';
import { isManager } from '@app/models/user';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { CondoDocumentService } from '@app/services/condo-document.service';
import { documentsPage } from '../../../assets/i18n/pt.json';
import { DocumentFolder } from './document-folders';
import { DocumentUpload } from './document-upload';
import { DocumentOrder, ORDER_TYPES, sorted } from './document-orders';

/** Bytes. */
const MAX_FILE_SIZE = 50_000_000;

/** The documents of one folder. Everybody opens them, the management adds and removes some. */
@Component({
  selector: 'documents-details-page',
  imports: [
    AddButton,
    Group,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonSpinner,
    LoadingMore,
    MomentPipe,
    NearDirective,
    PageState,
    RecordRow,
    SelectField,
  ],
  templateUrl: './documents-details-page.html',
  styleUrl: './documents-details-page.scss',
})
export class DocumentsDetailsPage implements OnInit {
  /**
   * Its `value` is the tag by which documents belong to the folder, and the tag given to a new
   * upload. A required input throws when it's read before Angular has set it, so the constructor
   * must not read it directly.
   */
  readonly folder = input.required<DocumentFolder>();
  /** The documents of all folders. */
  readonly documents = input<readonly File[]>([]);

  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly documentService = inject(CondoDocumentService);
  private readonly session = inject(SessionService);
  private readonly viewer = inject(FileViewer);
  protected readonly upload = inject(DocumentUpload);

  protected readonly texts = documentsPage;
  protected readonly isAdmin = computed(() => isManager(this.session.user));
  protected readonly orderTypes = ORDER_TYPES;
  /**
   * `nonNullable` makes a reset go back to 'name_asc' rather than to null, for which `sorted` has
   * no comparison.
   */
  protected readonly selectedOrderType = new FormControl<DocumentOrder>('name_asc', { nonNullable: true });

  /**
   * `valueChanges` says nothing until the first change, hence the initial value.
   */
  private readonly order = toSignal(this.selectedOrderType.valueChanges, { initialValue: this.selectedOrderType.value });
  /**
   * The service is asked for the documents of all folders; the filter runs in the pipe, so
   * `listed` gets just this folder's.
   */
  private readonly listed = new WholeList(() => this.documentService.getDocuments(this.condo._id).pipe(map((all) => this.ofFolder(all))));
  protected readonly rows = new GrowingList(computed(() => sorted(this.listed.shown(), this.order())));

  constructor() {
    // An upload may end after its sender has left the folder and come back.
    refreshAfterLateActions(() => void this.listed.catchUp());
    follow(this.listed, 'DOCUMENTS-CHANGED');
  }

  /** Shows at once what the opener has read, which may have been a while ago. */
  ngOnInit(): void {
    // The inputs are set by now, which they weren't in the constructor.
    this.listed.value.set(this.ofFolder(this.documents()));
    this.listed.status.setAsSuccess();
    void this.listed.catchUp();
  }

  /**
   * A document with two tags belongs to both folders. `filter` makes a new array, so the opener's
   * stays as it was.
   */
  private ofFolder(documents: readonly File[]): File[] {
    return documents.filter(({ tags }) => tags.includes(this.folder().value));
  }

  /** An iPhone opens documents by a plain link. */
  protected linkOf(document: File): string | undefined {
    return isIos() && !isShown(document) ? safeAddress(document.url) : undefined;
  }

  protected iconOf(document: File): string {
    return document.isVideo() || document.isAudio() ? 'play-outline' : document.isImage() ? 'image-outline' : 'document-outline';
  }

  protected open(document: File): void {
    void (isShown(document) ? this.viewer.open(document) : this.viewer.download(document));
  }

  protected async pickFile(): Promise<void> {
    const file = await chooseFile({ accept: '' });
    // Decimal megabytes: a file of exactly 50,000,000 bytes goes on, while one of 50 MiB, which is
    // 52,428,800, is refused. When `chooseFile` yields nothing, neither branch runs.
    if (file && file.size > MAX_FILE_SIZE) {
      await this.dialogs.alert({
        title: 'Arquivo muito grande',
        subTitle: 'O sistema aceita arquivos com até no máximo 50 megabytes de tamanho',
        buttons: ['Fechar'],
      });
    } else if (file) {
      const document = await this.upload.send(file, this.folder().value, this.condo._id);
      // Undefined after a failure or a cancellation; the list then stays as it is.
      if (document) {
        this.listed.add(document);
      }
    }
  }

  protected async promptRemove(document: File): Promise<void> {
    const { alert, loading, toast } = this.texts;
    const { title, message, cancelText, okText } = alert.removeDocument;
    const { done } = await this.actions.run({
      confirm: { title, message: `${message} ${document.name}?`, no: cancelText, yes: okText, destructive: true },
      loading: loading.removingDocument,
      request: () => this.documentService.removeDocument(this.condo._id, document),
      timeout: 0,
      success: toast.removeDocumentSuccess,
      successDuration: 2500,
      // The texts call the button's label `okText`, the alert expects it as `button`.
      failure: () => ({ ...alert.removeDocumentFail, button: alert.removeDocumentFail.okText }),
    });
    // The row stays unless the action reports that it was done.
    if (done) {
      this.listed.remove(document);
    }
  }
}

/** Pictures and clips are shown in the app, all others are downloaded. */
function isShown(document: File): boolean {
  // `open` and `linkOf` share this test, so a file that gets a plain link isn't one that the
  // viewer would show.
  return document.isImage() || document.isVideo() || document.isAudio();
}
