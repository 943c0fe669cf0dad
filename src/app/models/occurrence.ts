// The kinds of occurrences, each in its file: whoever needs them takes them from here.
export * from './occurrence-base';
export * from './posted-occurrences';
export * from './gate-occurrence';
export * from './occurrence-builder';
