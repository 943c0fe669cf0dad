import sanitize from 'sanitize-html';

const value = [/^[\w\s#%.,()-]+$/];
const styles = Object.fromEntries(['color', 'background-color', 'text-align', 'text-decoration', 'font-size', 'font-weight', 'font-style', 'width', 'height'].map((name) => [name, value]));

/** Formatted text with its pictures, without anything that could run or reach beyond its own place. */
export const cleanHtml = (html: string): string =>
  sanitize(html, {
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
  });
