/*
 * Drives CepField through its control and checks which codes it asks for and what becomes of the
 * street beside it. The service is replaced by one Subject per code, so each test decides when, in
 * which order and whether an answer comes. Both controls outlive the single test.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { Subject } from 'rxjs';
import { beforeEach, describe, expect, it } from 'vitest';
import { CepAddress } from '@app/models/cep-address';
import { HttpService } from '@app/core/http.service';
import { CepField } from './cep-field';

describe('CepField', () => {
  const control = new FormControl('80010-000', { nonNullable: true });
  const street = new FormControl('');
  let answers: Record<string, Subject<CepAddress>>;
  let found: string[];
  let note: () => string;

  beforeEach(() => {
    // Being non-nullable, the control returns to 80010-000, so each field opens with a complete
    // code that must not be looked up.
    control.reset();
    found = [];
    answers = {};
    TestBed.configureTestingModule({
      providers: [{ provide: HttpService, useValue: { consultarCEP: (cep: string) => (answers[cep] = new Subject()) } }],
    });
    const field = TestBed.createComponent(CepField);
    field.componentRef.setInput('control', control);
    field.componentRef.setInput('target', [street]);
    field.componentInstance.found.subscribe(({ logradouro }) => {
      found.push(logradouro);
      street.setValue(logradouro);
    });
    // Runs the effect behind toObservable, so the opening code is the value skipped. Without this,
    // the first code a test types would be skipped instead.
    field.detectChanges();
    note = () => {
      field.detectChanges();
      return field.nativeElement.querySelector('[role=status]').textContent;
    };
  });

  const answer = (cep: string, logradouro: string) => answers[cep].next(new CepAddress({ logradouro }));

  it('asks for complete codes that were typed, once each', () => {
    control.setValue('8024000');
    expect(answers).toEqual({});
    control.setValue('80240000');
    const asked = answers['80240000'];
    control.setValue('80240-000');
    expect(answers).toEqual({ '80240000': asked });
  });

  it('drops the answer for a code that is no longer in the field', () => {
    control.setValue('01310-100');
    control.setValue('01310-200');
    answer('01310200', 'new');
    // Switching codes unsubscribed from this Subject, so its answer reaches nobody.
    answer('01310100', 'old');
    control.setValue('01001-000');
    control.setValue('01001-00');
    answer('01001000', 'gone');
    expect(found).toEqual(['new']);
  });

  it('says that there is no address, keeps what was typed, and asks again for the code typed again', () => {
    control.setValue('01310-100');
    answer('01310100', 'of the code before');
    control.setValue('22041-001');
    answers['22041001'].error(new Error('timeout'));
    expect([street.value, note()]).toEqual(['', expect.stringContaining('não encontrado')]);

    // The incomplete code clears the note and comes between two equal codes; without it
    // distinctUntilChanged would swallow the second 22041001.
    control.setValue('22041-00');
    street.setValue('typed by hand');
    // A value set by code leaves the control pristine, and the empty answer below would then wipe
    // it.
    street.markAsDirty();
    expect(note()).toBe('');
    control.setValue('22041-001');
    answer('22041001', '');
    expect(street.value).toBe('typed by hand');
  });

  it('leaves alone what was typed into the address meanwhile', () => {
    control.setValue('50030-230');
    // The change alone ends the running search; the control need not be dirty for that.
    street.setValue('typed by hand');
    answer('50030230', 'late');
    expect(found).toEqual([]);
  });
});
