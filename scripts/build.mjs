/*
 * Calls the install step first, then builds with `quiet` off.
 */
import { build } from './lib/build.mjs';
import { install } from './lib/run.mjs';

install();
await build({ quiet: false });
