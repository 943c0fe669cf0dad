// The one way to the occurrence records. They form a circle (an occurrence holds comments, a comment its occurrence),
// and the kinds can only derive from a base that exists already: so the base loads first, always from here.
export * from './occurrence-base';
export * from './posted-occurrences';
export * from './gate-occurrence';
export * from './occurrence-builder';
