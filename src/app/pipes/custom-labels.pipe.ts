/*
 * Looks up the condo's own word for a kind, with the default word behind it.
 */
import { Pipe, PipeTransform, inject } from '@angular/core';
import { defaultLabels } from '@app/models/condo';
import { SessionService } from '@app/core/session.service';
import { capitalizeText } from '@app/util/texts';

const DEFAULTS = defaultLabels();

/** The word that a condo uses for its residents, its residences or itself. */
@Pipe({ name: 'customLabelsPipe' })
export class CustomLabelsPipe implements PipeTransform {
  private readonly condo = inject(SessionService).user?.defaultCondo;

  transform(kind: keyof typeof DEFAULTS, plural = false, capitalize = false): string {
    try {
      // Own keys only, so an inherited name such as toString is refused too.
      if (!Object.hasOwn(DEFAULTS, kind)) {
        throw new Error(`${kind} is invalid TypeLabel`);
      }
      const form = plural ? 'plural' : 'singular';
      // An empty word falls back to the default, but a missing condo or kind throws here and ends
      // as ''.
      const word = this.condo!.customLabels![kind]![form] || DEFAULTS[kind][form];
      return capitalize ? capitalizeText(word) : word;
    } catch (error) {
      console.log((error as Error).message);
      return '';
    }
  }
}
