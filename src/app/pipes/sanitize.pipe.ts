import { Pipe, PipeTransform, SecurityContext, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';

const CONTEXTS = {
  html: SecurityContext.HTML,
  style: SecurityContext.STYLE,
  script: SecurityContext.SCRIPT,
  url: SecurityContext.URL,
  resourceUrl: SecurityContext.RESOURCE_URL,
};

/**
 * Cleans a value for its place in a page. It marks nothing as trusted: pictures that the app made
 * itself (data and blob addresses) pass anyway, and texts of users must never run.
 */
@Pipe({ name: 'sanitizePipe' })
export class SanitizePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(value: string | null | undefined, kind: keyof typeof CONTEXTS): string | null {
    if (!Object.hasOwn(CONTEXTS, kind)) {
      throw new Error(`Invalid safe type specified: ${kind}`);
    }
    return this.sanitizer.sanitize(CONTEXTS[kind], value ?? null);
  }
}
