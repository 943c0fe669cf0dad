import createPurifier from 'dompurify';

const TEXT = [
  'a',
  'b',
  'br',
  'blockquote',
  'code',
  'div',
  'em',
  'font',
  'h1',
  'h2',
  'h3',
  'h4',
  'h5',
  'h6',
  'hr',
  'i',
  'li',
  'ol',
  'p',
  'pre',
  's',
  'span',
  'strike',
  'strong',
  'sub',
  'sup',
  'u',
  'ul',
];
const TABLE = ['caption', 'col', 'colgroup', 'table', 'tbody', 'td', 'tfoot', 'th', 'thead', 'tr'];
const MEDIA = ['audio', 'img', 'source', 'video'];
const ATTRIBUTES = [
  'align',
  'alt',
  'colspan',
  'color',
  'controls',
  'height',
  'href',
  'rowspan',
  'size',
  'src',
  'style',
  'target',
  'title',
  'type',
  'width',
];
/** The look of a text. Nothing that could lift it out of its place and lay it over the app. */
const STYLES =
  /^(color|background-color|text-(align|decoration|indent)(-line)?|font-(size|weight|style|family)|vertical-align|list-style-type|width|height|border(-(width|style|color|collapse))?|padding(-\w+)?)$/;

const purifier = createPurifier(window);

purifier.addHook('afterSanitizeAttributes', (element) => {
  if (element instanceof HTMLElement || 'style' in element) {
    const { style } = element as HTMLElement;
    Array.from(style)
      .filter((name) => !STYLES.test(name))
      .forEach((name) => style.removeProperty(name));
  }
  if (element.nodeName === 'A') {
    element.setAttribute('target', '_blank');
    element.setAttribute('rel', 'noopener noreferrer');
  }
});

/** Whether the text holds any element or entity. "2 <3" and "<carro azul>" are what somebody typed, "2 &lt;3" isn't. */
function isMarkup(text: string): boolean {
  if (/&#?\w+;/.test(text)) {
    return true;
  }
  const template = document.createElement('template');
  template.innerHTML = text;
  return [...template.content.querySelectorAll('*')].some((element) => !(element instanceof HTMLUnknownElement));
}

/** Formatted text as other people wrote it, without anything that could run or reach beyond its own place. */
export function cleanHtml(html: string): DocumentFragment {
  if (!isMarkup(html)) {
    const typed = document.createDocumentFragment();
    typed.append(html);
    return typed;
  }
  const config = { ALLOWED_TAGS: [...TEXT, ...TABLE, ...MEDIA], ALLOWED_ATTR: ATTRIBUTES, ALLOW_DATA_ATTR: false, ALLOW_ARIA_ATTR: false };
  return purifier.sanitize(html, { ...config, RETURN_DOM_FRAGMENT: true }) ?? document.createDocumentFragment();
}
