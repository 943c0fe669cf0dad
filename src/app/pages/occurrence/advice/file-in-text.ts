import { File } from '@app/models/file';

/** How an uploaded file stands in a formatted text. Built from elements, so no name can break out of its place. */
export function fileInText(file: File): string {
  const { url, name } = file;
  if (file.isVideo()) {
    return markup(create('video', { width: '320', height: '240', controls: '' }, create('source', { src: url, type: 'video/mp4' })));
  }
  if (file.isAudio()) {
    return markup(
      create(
        'audio',
        { controls: '' },
        create('source', { src: url, type: 'audio/mp3' }),
        create('source', { src: url, type: 'audio/wav' }),
      ),
    );
  }
  const content = file.isImage() ? create('img', { src: url, width: '150px', alt: name }) : name;
  return markup(create('a', { href: url, target: '_blank' }, content));
}

function create(tag: string, attributes: Record<string, string>, ...content: (Node | string)[]): HTMLElement {
  // Of no page: its pictures don't load while the text is put together.
  const element = document.implementation.createHTMLDocument().createElement(tag);
  Object.entries(attributes).forEach(([name, value]) => element.setAttribute(name, value));
  element.append(...content);
  return element;
}

const markup = (element: HTMLElement): string => `${element.outerHTML}<br>`;
