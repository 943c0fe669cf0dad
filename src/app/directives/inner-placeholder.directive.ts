import { Directive } from '@angular/core';

/** For a component around a field. What is written as its `placeholder` would stay on its own tag too, and read twice. */
@Directive({ host: { '[attr.placeholder]': 'null' } })
export class InnerPlaceholderDirective {}
