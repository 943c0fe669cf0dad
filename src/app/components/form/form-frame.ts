import { Component, ElementRef, inject, input, output } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';

/**
 * Frames the fields of a page inside `ion-content`. Its `submit` is for the page's own button; the keyboard's key does
 * the same. What is missing is marked and brought into sight, and nothing is sent.
 */
@Component({
  selector: 'app-form',
  imports: [ReactiveFormsModule],
  template: `
    <form class="page-column" [formGroup]="group()" (ngSubmit)="submit()">
      <ng-content />
      <!-- The keyboard's own submit key needs a submit button in the form. -->
      <button type="submit" hidden></button>
    </form>
  `,
})
export class FormFrame {
  readonly group = input.required<FormGroup>();
  readonly send = output();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  submit(): void {
    if (this.group().valid) {
      this.send.emit();
    } else {
      this.group().markAllAsTouched();
      this.element.querySelector('.ng-invalid:not(form)')?.scrollIntoView({ block: 'center', behavior: 'smooth' });
    }
  }
}
