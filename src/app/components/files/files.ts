import { Component, input } from '@angular/core';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { File } from '@app/models/file';

/** The pictures, clips and documents of a record: a tap shows or opens one. */
@Component({
  selector: 'app-files',
  imports: [FilePickerComponent],
  template: `
    @if (files().length) {
      <file-picker-component [files]="files()" [useFileViewer]="true" [canRemoveFile]="false" [canAddFile]="false" />
    }
  `,
})
export class Files {
  readonly files = input.required<File[]>();
}
