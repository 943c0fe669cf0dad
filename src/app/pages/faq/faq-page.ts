/*
 * Writes the manual in the condo's words once and uses its sections twice: as a list in which at
 * most one is open, and flattened into the questions to search. The search box feeds `searchTerm`;
 * `search` puts the matches into `filteredQuestions`, while the words to highlight follow the term
 * by themselves. Opening a question passes the question itself to the details page.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { SearchHeader } from '@app/components/header/search-header';
import { RecordRow } from '@app/components/record-row/record-row';
import { RowIcon } from '@app/components/record-row/row-icon';
import { injectCondo } from '@app/core/condo';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { FaqQuestion, FaqSection } from '@app/models/faq';
import { isStaff } from '@app/models/user';
import { removeAccents } from '@app/util/texts';
import { writeManual } from './manual/manual';
import { findQuestions } from './manual-search';
import { QuestionAudience } from './question-audience';

/** The manual of the app: questions by subject, and a search through all answers. */
@Component({
  selector: 'faq-page',
  imports: [Group, IonContent, QuestionAudience, RecordRow, RowIcon, SearchHeader],
  templateUrl: './faq-page.html',
  styleUrl: './faq-page.scss',
})
export class FaqPage {
  private readonly navigation = inject(Navigation);
  private readonly manual = writeManual(injectCondo());

  /** In the order in which results are listed. */
  private readonly allQuestions = [
    this.manual.residenceQuestions,
    this.manual.occurrenceQuestions,
    this.manual.frequentQuestions,
    this.manual.adQuestions,
    this.manual.gateQuestions,
    this.manual.reserveQuestions,
    this.manual.docQuestions,
    this.manual.financeQuestions,
  ].flatMap(({ list }) => list);
  /**
   * The sections themselves, not copies: `toggleItem` changes their `expanded`. The gate's section
   * is listed for staff only, judged once when the page is made.
   */
  protected readonly tutorialList = [
    this.manual.frequentQuestions,
    this.manual.residenceQuestions,
    this.manual.occurrenceQuestions,
    this.manual.reserveQuestions,
    this.manual.docQuestions,
    this.manual.adQuestions,
    this.manual.financeQuestions,
    ...(isStaff(inject(SessionService).user) ? [this.manual.gateQuestions] : []),
  ];

  protected readonly searchControl = textControl();
  /** Stays when the search bar closes, and so does what it found. */
  private readonly searchTerm = toSignal(this.searchControl.valueChanges, { initialValue: '' });
  /**
   * Empty words must go, since any text includes an empty string and would be highlighted. ' como
   * ata ' splits into five parts, of which 'como' and 'ata' remain.
   */
  private readonly searchWords = computed(() => this.searchTerm().split(' ').map(removeAccents).filter(Boolean));
  protected readonly filteredQuestions = signal<FaqQuestion[]>([]);

  constructor() {
    this.manual.frequentQuestions.expanded = true;
  }

  protected search(): void {
    this.filteredQuestions.set(findQuestions(this.allQuestions, this.searchTerm()));
  }

  protected shouldHighlightWord(word: string): boolean {
    // One searched word is enough here, where `findQuestions` needs all of them, and a part of a
    // word counts: 'ata' marks 'atas'.
    const key = removeAccents(word);
    return this.searchWords().some((searched) => key.includes(searched));
  }

  protected toggleItem(section: FaqSection): void {
    const { expanded } = section;
    // Closes the other sections as well. Toggling the open one makes `!expanded` false for it too,
    // which leaves none open.
    this.tutorialList.forEach((one) => (one.expanded = one === section && !expanded));
  }

  protected openTutorial(tutorial: FaqQuestion): void {
    void this.navigation.push('FaqDetailsPage', { tutorial });
  }
}
