/*
 * Writes or edits a notice, either as formatted text in the rich text editor or as plain text on
 * iOS. The description control holds markup or plain characters depending on isPlain, which is
 * settled when an existing notice is loaded and consulted again in read, where plain text is
 * turned into markup.
 */
import { Component, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Attachments } from '@app/components/file-picker/attachments';
import { Errors } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { TextArea } from '@app/components/form/text-area';
import { Header } from '@app/components/header/header';
import { RichTextEditor } from '@app/components/rich-text/rich-text-editor';
import { isIos } from '@app/device/platform';
import { File } from '@app/models/file';
import { Occurrence } from '@app/models/occurrence';
import { OccurrenceFormBase } from '@app/pages/occurrence/occurrence-form-base';
import { cleanHtml } from '@app/util/clean-html';
import { asMarkup } from '@app/util/texts';
import { fileInText } from './file-in-text';

/** A notice of the administration to everybody in the condo. */
@Component({
  selector: 'advice-occurrence-page',
  imports: [Attachments, Errors, Field, FormFrame, Header, IonButton, IonContent, RichTextEditor, TextArea],
  templateUrl: './advice-occurrence-page.html',
})
export class AdviceOccurrencePage extends OccurrenceFormBase {
  protected readonly isIosPlatform = isIos();
  /** None on iOS, where the text is a plain one. */
  protected readonly editor = viewChild(RichTextEditor);

  /** Whether the field holds plain text, in which "<" and "&" are characters like any other. */
  private isPlain = this.isIosPlatform;

  onSubmit(): void {
    void this.save({
      created: 'Aviso criado com sucesso',
      notCreated: 'Não foi possível criar este aviso.\nTente novamente.',
      notUpdated: 'Não foi possível atualizar este aviso.\nTente novamente.',
    });
  }

  protected read() {
    // The plain description comes from the first of three that isn't empty: the stored one if the
    // markup is unchanged, the editor's text, or the control's value as it stands.
    const description = this.description.value;
    const notice = this.editingOccurrence;
    // What the text says without its formatting, as long as nobody has changed it.
    const stored = description === notice?.descriptionHtml && notice.description;
    // The markup comes after the base fields and so replaces theirs, but only for plain text;
    // otherwise what buildOccurence gave remains.
    return {
      ...this.buildOccurence(stored || this.editor()?.plainText() || description),
      ...(this.isPlain && { descriptionHtml: asMarkup(description) }),
      type: 'ADVICE' as const,
    };
  }

  protected override editOccurrence(notice: Occurrence): void {
    super.editOccurrence(notice);
    const text = cleanHtml(notice.descriptionHtml);
    // Can turn plain into formatted, never back. On iOS "Oi" stays plain, while "<p>Oi</p>"
    // contains an element and is edited as markup, so that its formatting isn't lost on saving.
    this.isPlain &&= !text.childElementCount;
    // textContent resolves entities, so a stored "A &amp; B" is edited as "A & B".
    this.description.setValue(this.isPlain ? (text.textContent ?? '') : notice.descriptionHtml);
  }

  protected uploadFileCallback(files: File[] | undefined): void {
    // Takes the last file of the list; an empty or undefined list adds nothing, and neither does a
    // page without an editor.
    const file = files?.at(-1);
    if (file) {
      this.editor()?.append(fileInText(file));
    }
  }
}
