import { EnvironmentProviders } from '@angular/core';

/** The browser tests build with `checks.dev.ts` in this file's place. */
export const CHECKS: EnvironmentProviders[] = [];
