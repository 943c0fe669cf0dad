import { afterNextRender, Component, DestroyRef, ElementRef, inject, input, output, signal, viewChild, ViewEncapsulation } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import Squire from 'squire-rte';
import { cleanHtml } from '../../util/clean-html';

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

type Panel = 'color' | 'background' | 'size';
type Mark = 'B' | 'I' | 'U';

/** A field for formatted text. The control holds its HTML, and nothing while the text is empty. */
@Component({
  selector: 'app-rich-text-editor',
  // The text belongs to the field inside alone.
  host: { '[attr.placeholder]': 'null', '[class.full]': 'isFull()', '(keydown.escape)': 'isFull.set(false)' },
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
  private editor!: Squire;

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const editor = new Squire(this.area().nativeElement, { sanitizeToDOMFragment: cleanHtml });
      this.editor = editor;
      editor.setHTML(this.control().value);
      this.isEmpty.set(!this.hasContent());
      editor.addEventListener('input', () => this.take());
      editor.addEventListener('pathChange', () => this.marks.set((['B', 'I', 'U'] as const).filter((mark) => editor.hasFormat(mark))));
      editor.addEventListener('undoStateChange', (event) => this.history.set((event as CustomEvent<{ canUndo: boolean; canRedo: boolean }>).detail));
      editor.addEventListener('blur', () => this.control().markAsTouched());
      destroyRef.onDestroy(() => editor.destroy());
    });
  }

  plainText(): string {
    return this.area().nativeElement.innerText.trim();
  }

  append(html: string): void {
    this.editor.moveCursorToEnd().insertHTML(html);
  }

  protected toggle(mark: Mark): void {
    const { editor } = this;
    const isOn = editor.hasFormat(mark);
    switch (mark) {
      case 'B':
        return void (isOn ? editor.removeBold() : editor.bold());
      case 'I':
        return void (isOn ? editor.removeItalic() : editor.italic());
      case 'U':
        return void (isOn ? editor.removeUnderline() : editor.underline());
    }
  }

  protected run(change: (editor: Squire) => void): void {
    change(this.editor);
    this.panel.set(undefined);
  }

  protected show(panel: Panel): void {
    this.panel.update((shown) => (shown === panel ? undefined : panel));
  }

  private take(): void {
    const hasContent = this.hasContent();
    this.isEmpty.set(!hasContent);
    this.control().setValue(hasContent ? this.editor.getHTML() : '');
    this.control().markAsDirty();
  }

  private hasContent(): boolean {
    return !!this.plainText() || !!this.area().nativeElement.querySelector('img, video, audio, table, hr');
  }
}
