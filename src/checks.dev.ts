import { EnvironmentProviders, provideCheckNoChangesConfig } from '@angular/core';

/** Reports every value that changed without a redraw as an error on the console. */
export const CHECKS: EnvironmentProviders[] = [provideCheckNoChangesConfig({ exhaustive: true, interval: 500 })];
