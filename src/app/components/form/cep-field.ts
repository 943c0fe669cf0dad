import { Component, inject, input, output, signal } from '@angular/core';
import { toObservable, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AbstractControl, FormControl } from '@angular/forms';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  finalize,
  map,
  merge,
  Observable,
  of,
  skip,
  startWith,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs';
import { CepAddress } from '@app/models/cep-address';
import { HttpService } from '@app/core/http.service';
import { formatCep } from '@app/util/formatters';
import { ErrorTexts } from './errors';
import { Field } from './field';

/** The eight digits, with or without their hyphen. */
const COMPLETE = /^\d{5}-?\d{3}$/;

/** The field of a postal code, which looks up the address of each complete code. */
@Component({
  selector: 'app-cep-field',
  imports: [Field, IonSpinner],
  template: `
    <app-field
      type="tel"
      placeholder="Insira o CEP"
      [label]="label()"
      [control]="control()"
      [errors]="errors()"
      [maxlength]="9"
      [mask]="mask"
    />
    @if (searching()) {
      <ion-spinner aria-label="Buscando endereço" />
    }
    <p role="status">{{ note() }}</p>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    ion-spinner {
      position: absolute;
      z-index: 3;
      top: var(--app-space-4);
      right: var(--app-space-4);
      width: 24px;
      height: 24px;
    }
    p {
      margin: calc(-1 * var(--app-space-3)) 0 var(--app-space-4);
      color: var(--app-muted);
      font-size: var(--app-text-small);
    }
    p:empty {
      display: none;
    }
  `,
})
export class CepField {
  readonly control = input.required<FormControl<string>>();
  readonly errors = input<ErrorTexts>({});
  readonly label = input('CEP:');
  /** The controls that the address goes to. What a person types into them while it is on its way is kept. */
  readonly target = input.required<readonly AbstractControl[]>();
  /** The address of the code that stands in the field. */
  readonly found = output<CepAddress>();

  protected readonly searching = signal(false);
  protected readonly note = signal('');
  protected readonly mask = formatCep<string>;
  private readonly http = inject(HttpService);

  constructor() {
    toObservable(this.control)
      .pipe(
        switchMap((control) => control.valueChanges.pipe(startWith(control.value))),
        map((text) => (COMPLETE.test(text) ? text.replace('-', '') : '')),
        distinctUntilChanged(),
        tap(() => this.note.set('')),
        // The code that the form opens with belongs to the address beside it.
        skip(1),
        switchMap((cep) => (cep ? this.search(cep) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe((address) => this.take(address));
  }

  /** Without an address for the new code, that of another one goes; what a person typed stays. */
  private take(address: CepAddress): void {
    const target = this.target();
    if (address.hasData()) {
      this.found.emit(address);
      target.forEach((control) => control.markAsPristine());
    } else {
      target.filter((control) => control.pristine).forEach((control) => control.setValue(''));
      this.note.set('Endereço não encontrado para este CEP. Preencha-o abaixo.');
    }
  }

  private search(cep: string): Observable<CepAddress> {
    this.searching.set(true);
    return this.http.consultarCEP(cep).pipe(
      catchError(() => of(new CepAddress())),
      takeUntil(merge(...this.target().map((control) => control.valueChanges))),
      finalize(() => this.searching.set(false)),
    );
  }
}
