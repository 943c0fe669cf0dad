import sanitize from 'sanitize-html';

const value = [/^[\w\s#%.,()-]+$/];
const styles = Object.fromEntries(
  ['color', 'background-color', 'text-align', 'text-decoration', 'font-size', 'font-weight', 'font-style', 'width', 'height'].map(
    (name) => [name, value],
  ),
);

const RULES: sanitize.IOptions = {
  allowedTags: [...sanitize.defaults.allowedTags, 'audio', 'font', 'img', 'source', 'strike', 'video'],
  allowedAttributes: {
    '*': ['align', 'style'],
    a: ['href', 'target', 'title'],
    font: ['color', 'size'],
    img: ['src', 'alt', 'title', 'width', 'height'],
    audio: ['src', 'controls'],
    video: ['src', 'controls', 'width', 'height'],
    source: ['src', 'type'],
    td: ['colspan', 'rowspan'],
    th: ['colspan', 'rowspan'],
  },
  allowedStyles: { '*': styles },
  allowedSchemesByTag: { img: ['http', 'https', 'data'] },
  // Each further level takes longer than the one before.
  nestingLimit: 50,
};

/**
 * Formatted text with its pictures, without anything that could run or reach beyond its own place. A text without
 * tags stays as it was typed: some phones write notices in a plain field, and read them there again.
 */
export const cleanHtml = (html: string): string => (/<[a-z/!?]/i.test(html) ? sanitize(html, RULES) : html);
