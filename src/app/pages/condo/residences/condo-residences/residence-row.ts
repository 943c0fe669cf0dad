/*
 * Draws one unit as a button with a few lines of label and value pairs under the projected title.
 * The lines are computed from the two inputs: first the people, then the place by class of unit,
 * then the extension. A helper outside the component picks the place lines.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { injectCondo } from '@app/core/condo';
import { ApartmentResidence, BusinessResidence, HouseResidence, Residence } from '@app/models/residence';
import { formatCep, formatCnpj, formatPhoneToShow } from '@app/util/formatters';
import { capitalizeText } from '@app/util/texts';

/**
 * The label is also the template's tracking key, so labels must differ within one line; the same
 * label may return in another line.
 */
type Detail = [label: string, value: string | undefined];

const UNKNOWN = 'Não cadastrado';

/** One unit of the register. It is built of the browser's own elements: a register of thousands scrolls like a short one. */
@Component({
  selector: 'button[residenceRow]',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <strong><ng-content /></strong>
    @for (line of lines(); track $index) {
      <span>
        @for (detail of line; track detail[0]) {
          {{ $first ? '' : ' | ' }}<b>{{ detail[0] }}:</b> {{ detail[1] }}
        }
      </span>
    }
  `,
  styleUrl: './residence-row.scss',
})
export class ResidenceRow {
  readonly residence = input.required<Residence>();
  /**
   * Off by default, so the count of requests appears only where the parent asks for it.
   */
  readonly showsRequests = input(false);

  private readonly words = injectCondo().words;

  /**
   * Each inner array becomes one line, its pairs parted by " | ". Three users give "3"; none gives
   * the word for the unit followed by "vazia(o)" instead of a zero.
   */
  protected readonly lines = computed<Detail[][]>(() => {
    const { users, requesters, extensionLine } = this.residence();
    const people: Detail[] = [
      [
        capitalizeText(this.words.resident.plural),
        users.length ? `${users.length}` : `${capitalizeText(this.words.residence.singular)} vazia(o)`,
      ],
    ];
    if (this.showsRequests()) {
      people.push(['Solicitações', `${requesters.length}`]);
    }
    // The place may add several lines or none, so it is spread between the people and the
    // extension.
    return [people, ...placeOf(this.residence()), [['Ramal', extensionLine || UNKNOWN]]];
  });
}

/**
 * The fallback uses `||`, so empty strings and empty results of the formatters show as not
 * registered, too.
 */
function placeOf(residence: Residence): Detail[][] {
  if (residence instanceof ApartmentResidence) {
    return [
      [
        ['Bloco', residence.block || UNKNOWN],
        ['Número', residence.number || UNKNOWN],
      ],
    ];
  }
  if (residence instanceof HouseResidence) {
    return [
      [
        ['CEP', formatCep(residence.zipCode) || UNKNOWN],
        ['Quadra', residence.block || UNKNOWN],
        ['Lote', residence.lot || UNKNOWN],
      ],
      [
        ['Rua', residence.address || UNKNOWN],
        ['Número', residence.number],
      ],
    ];
  }
  // A business without phones joins an empty array to an empty string, which then falls back to
  // the same text.
  if (residence instanceof BusinessResidence) {
    return [
      [
        ['CNPJ', formatCnpj(residence.cnpj) || UNKNOWN],
        ['Empresa', residence.company || UNKNOWN],
      ],
      [['Telefones', residence.phones.map(formatPhoneToShow).join(', ') || UNKNOWN]],
    ];
  }
  // Other classes of unit still get their people and extension lines.
  return [];
}
