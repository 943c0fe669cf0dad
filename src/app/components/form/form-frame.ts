import { afterNextRender, Component, computed, effect, ElementRef, inject, Injector, input, output } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Dialogs } from '@app/core/dialogs';
import { COUNTS_UPLOADS, Uploads } from './uploads';

/**
 * The frame of a page's fields inside `ion-content`. The page's own button calls `submit`, and the keyboard's key does
 * the same. Missing fields are marked and brought into sight. Nothing is sent then, nor while a file is on its way.
 */
@Component({
  selector: 'app-form',
  imports: [ReactiveFormsModule],
  providers: [COUNTS_UPLOADS],
  template: `
    <form class="page-column" [formGroup]="group()" (ngSubmit)="submit()">
      <ng-content />
      <!-- The keyboard's own submit key needs a submit button in the form. -->
      <button type="submit" hidden></button>
    </form>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class FormFrame {
  readonly group = input.required<FormGroup>();
  readonly send = output();
  /** Emits when something is missing or wrong, once it is marked. */
  readonly refuse = output();

  private readonly uploads = inject(Uploads);
  /** For the page's own button: `[disabled]="form.isUploading()"`. */
  readonly isUploading = computed(() => this.uploads.running() > 0);

  private readonly dialogs = inject(Dialogs);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // An uploaded picture changes the form as a text does.
    effect(() => this.isUploading() && this.group().markAsDirty());
  }

  submit(): void {
    if (this.check()) {
      this.send.emit();
    }
  }

  /** Whether everything is there to be sent. For pages with several buttons: `(click)="form.check() && print()"`. */
  check(): boolean {
    if (this.isUploading()) {
      void this.dialogs.toast('Aguarde o envio do arquivo...');
      return false;
    }
    if (this.group().invalid) {
      this.group().markAllAsTouched();
      afterNextRender(() => this.showFirstError(), { injector: this.injector });
      this.refuse.emit();
      return false;
    }
    return true;
  }

  private showFirstError(): void {
    // Some fields are no controls of the browser: only their error line tells.
    const failing = this.element.querySelector('.ng-invalid:not(form), app-errors [role=alert]');
    failing?.scrollIntoView({ block: 'center', behavior: 'smooth' });
  }
}
