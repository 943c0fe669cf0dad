/*
 * Runs the wizard's last page against fake services and checks the order of what it does. Each
 * fake writes its call into the shared list of steps, and the alert presses its own button to go
 * on, so one call of create plays a whole attempt. A test sets what the condo has and what a
 * creation answers before it starts.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import { beforeEach, describe, expect, it } from 'vitest';
import { AlertOptions, DialogButton, Dialogs } from '@app/core/dialogs';
import { CondoService } from '@app/services/condo.service';
import { Navigation } from '@app/core/navigation';
import { ResidenceService } from '@app/services/residence.service';
import { SessionService } from '@app/core/session.service';
import { NewApartment } from './building';
import { ResidenceWizardStepThreePage } from './residence-wizard-step-three-page';

/**
 * Gives the apartments 11A and 12A, on which the expectations below rest.
 */
const building = {
  numberOfBlocks: '1',
  numberOfFloors: '1',
  numberOfApartmentsPerFloor: '2',
  blockNames: ['a'],
  groundApartments: false,
  shouldAddZero: false,
};

describe('the creation of apartments in a condo that has some', () => {
  let steps: string[];
  let existing: Observable<object[]>;
  let answer: Observable<object[]>;

  beforeEach(() => {
    steps = [];
    answer = of([]);
    const alert = async ({ title, subTitle, buttons = [] }: AlertOptions) => {
      steps.push(`alert ${subTitle ?? title}`);
      // Only the question has such a button. The closing alerts pass plain texts, which have no
      // text property and so match nothing.
      (buttons as DialogButton[]).find(({ text }) => text === 'Continuar')?.handler?.();
    };
    const step = (name: string) => async () => void steps.push(name);
    // The update of the condo fails in every test, so reaching the root also shows that the page
    // doesn't depend on it.
    const providers = [
      { provide: Dialogs, useValue: { alert, toast: step('toast'), loading: () => ({ dismiss: async () => undefined }) } },
      { provide: Navigation, useValue: { popToRoot: step('root'), setRoot: step('dashboard') } },
      { provide: SessionService, useValue: { user: { defaultCondo: { _id: 'c1' } } } },
      { provide: CondoService, useValue: { updateCondo: () => throwError(() => new Error('refused')) } },
      {
        provide: ResidenceService,
        useValue: {
          // Reads the variable at each call, so a test can change what the condo has between two
          // readings.
          getResidencesFromCondo: () => existing,
          createResidenceOnCondo: (_condo: string, apartments: NewApartment[]) => {
            steps.push(`create ${apartments.map(({ identification }) => identification).join()}`);
            return answer;
          },
        },
      },
    ];
    TestBed.configureTestingModule({ providers }).overrideTemplate(ResidenceWizardStepThreePage, '');
  });

  async function create(size = {}): Promise<string[]> {
    const page = TestBed.createComponent(ResidenceWizardStepThreePage);
    page.componentRef.setInput('building', { ...building, ...size });
    await page.componentInstance.askToCreate();
    // The button's handler doesn't hand its promise back, so askToCreate ends before the creation
    // does. A timer lets the pending promises settle first.
    await new Promise((resolve) => setTimeout(resolve));
    return steps;
  }

  it('asks first, leaves out what exists and goes back to the start', async () => {
    existing = of([{ number: '11', block: 'A' }]);
    // The question counts both apartments, since the condo is read only after it; 11A then drops
    // out.
    expect(await create()).toEqual(['alert Deseja realmente criar 2 apartamentos?', 'create 12A', 'root', 'toast']);
  });

  it('has done its work where only the answer got lost: under other names it would be done again', async () => {
    existing = of([]);
    // The factory runs when the creation is subscribed to: the first reading still finds nothing,
    // a later one finds both apartments.
    answer = throwError(() => {
      existing = of([
        { number: '11', block: 'A' },
        { number: '12', block: 'A' },
      ]);
      return new Error('lost');
    });
    expect((await create()).slice(1)).toEqual(['create 11A,12A', 'root', 'toast']);
  });

  it('sends a very large building in parts that the service takes', async () => {
    existing = of([]);
    const parts = (await create({ numberOfFloors: '60', numberOfApartmentsPerFloor: '99' })).filter((step) => step.startsWith('create'));
    // 60 floors of 99 make 5940 apartments, so 940 remain after the first 5000. Counting the
    // commas works because no identification contains one.
    expect(parts.map((part) => part.split(',').length)).toEqual([5000, 940]);
  });

  // In the second case, apartment 1 of block 1A adds up to 11A itself, so it counts as another
  // apartment than 11 of block A, and the two clash. No case may get as far as a create step.
  it.each([
    [
      'Nenhum apartamento criado',
      of([
        { number: '11', block: 'A' },
        { number: '12', block: 'A' },
      ]),
    ],
    ['Apartamentos com a mesma identificação', of([{ number: '1', block: '1A', identification: '11A' }])],
    ['Falha ao criar apartamentos', throwError(() => new Error('lost'))],
  ])('stays with the alert "%s"', async (title, answer) => {
    existing = answer;
    expect((await create()).slice(1)).toEqual([`alert ${title}`]);
  });
});
