import {
  afterNextRender,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonIcon } from '@app/components/ion-icon';
import { BackButton } from '@app/core/back-button';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';
import Squire from 'squire-rte';
import { cleanHtml } from '@app/util/clean-html';

const COLORS = [
  { name: 'Preto', value: '#16292b' },
  { name: 'Cinza', value: '#5b6b6d' },
  { name: 'Vermelho', value: '#b3261e' },
  { name: 'Laranja', value: '#b35900' },
  { name: 'Verde', value: '#23744a' },
  { name: 'Azul', value: '#1558b0' },
  { name: 'Roxo', value: '#7b2d8e' },
];
const BACKGROUNDS = [
  { name: 'Sem cor', value: null },
  { name: 'Amarelo', value: '#fff2a8' },
  { name: 'Verde', value: '#cdeed8' },
  { name: 'Azul', value: '#cfe4fb' },
  { name: 'Rosa', value: '#fbd5dd' },
];
const SIZES = [
  { name: 'Pequeno', value: '0.8em' },
  { name: 'Normal', value: null },
  { name: 'Grande', value: '1.3em' },
  { name: 'Muito grande', value: '1.7em' },
];

/** The lines of each alignment as they stand on its button. */
const ALIGNMENTS = [
  { name: 'Alinhar à esquerda', value: 'left', lines: 'M3 5h18M3 10h11M3 15h18M3 20h11' },
  { name: 'Centralizar', value: 'center', lines: 'M3 5h18M7 10h10M3 15h18M7 20h10' },
  { name: 'Alinhar à direita', value: 'right', lines: 'M3 5h18M10 10h11M3 15h18M10 20h11' },
  { name: 'Justificar', value: 'justify', lines: 'M3 5h18M3 10h18M3 15h18M3 20h18' },
];

const EMPTY_LINE = '<div><br></div>';
const MEDIUM = 'app-medium';

type Panel = 'color' | 'background' | 'size';
type Mark = 'B' | 'I' | 'U';
const MARKS: readonly Mark[] = ['B', 'I', 'U'];

class Editor extends Squire {
  /**
   * Shows a stored text. Its line breaks may be those of a plain text, and the editor would drop video and audio as it
   * tidies up: pictures keep their places until it is done.
   */
  open(html: string): void {
    const text = cleanHtml(html);
    breakLines(text);
    const media = [...text.querySelectorAll('video, audio')];
    media.forEach((medium) => medium.replaceWith(Object.assign(new Image(), { title: MEDIUM })));
    const frame = document.createElement('div');
    frame.append(text);
    this.setHTML(frame.innerHTML);
    this.getRoot()
      .querySelectorAll(`img[title="${MEDIUM}"]`)
      .forEach((place, index) => place.replaceWith(media[index]));
    // What the last undo leads back to, which the editor wrote down without them.
    this._undoStack[0] = this.getRoot().innerHTML;
  }

  marks(): Mark[] {
    return MARKS.filter((mark) => this.hasFormat(mark));
  }

  /** A new line begins as the old one would have gone on: without the marks that were switched off at its end. */
  override splitBlock(lineBreakOnly: boolean, range?: Range): this {
    const marks = this.marks();
    super.splitBlock(lineBreakOnly, range);
    this.marks()
      .filter((mark) => !marks.includes(mark))
      .forEach((tag) => this.changeFormat(null, { tag }));
    return this;
  }
}

/** A field for formatted text. The control holds its HTML, and nothing while the text is empty. */
@Component({
  selector: 'app-rich-text-editor',
  host: { '[class.full]': 'isFull()' },
  hostDirectives: [InnerPlaceholderDirective],
  imports: [IonIcon],
  encapsulation: ViewEncapsulation.None,
  templateUrl: './rich-text-editor.html',
  styleUrls: ['./rich-text.scss', './rich-text-editor.scss'],
})
export class RichTextEditor {
  readonly control = input.required<FormControl<string>>();
  readonly label = input('');
  readonly placeholder = input('');
  readonly attach = output();

  protected readonly colors = COLORS;
  protected readonly backgrounds = BACKGROUNDS;
  protected readonly sizes = SIZES;
  protected readonly alignments = ALIGNMENTS;
  protected readonly isFull = signal(false);
  protected readonly isEmpty = signal(true);
  protected readonly panel = signal<Panel | undefined>(undefined);
  protected readonly marks = signal<readonly Mark[]>([]);
  protected readonly history = signal({ canUndo: false, canRedo: false });
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private editor!: Editor;

  constructor() {
    const destroyRef = inject(DestroyRef);
    const backButton = inject(BackButton);
    effect((onCleanup) => {
      if (this.isFull()) {
        onCleanup(backButton.shrinkFirst(() => this.shrink()));
      }
    });
    afterNextRender(() => {
      const editor = new Editor(this.area().nativeElement, { sanitizeToDOMFragment: cleanHtml });
      this.editor = editor;
      editor.open(this.control().value);
      this.isEmpty.set(!hasContent(editor.getRoot()));
      editor.addEventListener('input', () => this.take());
      editor.addEventListener('pathChange', () => this.marks.set(editor.marks()));
      editor.addEventListener('undoStateChange', (event) =>
        this.history.set((event as CustomEvent<{ canUndo: boolean; canRedo: boolean }>).detail),
      );
      editor.addEventListener('blur', () => this.control().markAsTouched());
      destroyRef.onDestroy(() => editor.destroy());
    });
  }

  /** Brings the page's other fields back into sight. */
  shrink(): void {
    this.isFull.set(false);
  }

  plainText(): string {
    return this.area().nativeElement.innerText.trim();
  }

  /** Puts the content on a line of its own at the end, and leaves an empty one below it to write on. */
  append(html: string): void {
    const area = this.editor.saveUndoState().getRoot();
    if (!hasContent(area.lastElementChild)) {
      area.lastElementChild?.remove();
    }
    area.append(cleanHtml(`<div>${html}</div>${EMPTY_LINE}`));
  }

  protected toggle(tag: Mark): void {
    if (this.editor.hasFormat(tag)) {
      this.editor.changeFormat(null, { tag });
    } else {
      this.editor.changeFormat({ tag });
    }
  }

  protected run(change: (editor: Editor) => void): void {
    change(this.editor);
    this.panel.set(undefined);
  }

  protected show(panel: Panel): void {
    this.panel.update((shown) => (shown === panel ? undefined : panel));
  }

  private take(): void {
    const isEmpty = !hasContent(this.editor.getRoot());
    this.isEmpty.set(isEmpty);
    this.control().setValue(isEmpty ? '' : withoutEmptyEnd(this.editor.getHTML()));
    this.control().markAsDirty();
  }
}

/** Texts are shown with the line breaks in them; the editor knows only those of the markup. */
function breakLines(text: DocumentFragment): void {
  const walker = document.createTreeWalker(text, NodeFilter.SHOW_TEXT);
  const nodes: Text[] = [];
  while (walker.nextNode()) {
    nodes.push(walker.currentNode as Text);
  }
  for (const node of nodes.filter(({ data }) => data.trim().includes('\n'))) {
    node.replaceWith(...node.data.split('\n').flatMap((line, index) => (index ? [document.createElement('br'), line] : [line])));
  }
}

function hasContent(element: Element | null): boolean {
  return !!element?.textContent?.replace(/\u200b/g, '').trim() || !!element?.querySelector('img, video, audio, table, hr');
}

function withoutEmptyEnd(html: string): string {
  return html.endsWith(EMPTY_LINE) ? withoutEmptyEnd(html.slice(0, -EMPTY_LINE.length)) : html;
}
