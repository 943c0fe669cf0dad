import { Directive } from '@angular/core';

/** Removes the `placeholder` from the tag of a component that hands it to its field: screen readers would read it twice. */
@Directive({ host: { '[attr.placeholder]': 'null' } })
export class InnerPlaceholderDirective {}
