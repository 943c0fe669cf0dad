export * from './occurrence-base';
export * from './posted-occurrences';
export * from './gate-occurrence';
export * from './occurrence-builder';
