/*
 * Starts people off towards a chat room, by a way that depends on who is signed in. Staff get a
 * searchable, paged list of units, and opening a unit loads its people, each of whom can be led to
 * a room. Residents choose among their own units, or skip the page if they have just one. Unread
 * counts come from a shared service that is refreshed on entering.
 */
import { Component, inject, OnInit, signal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { PageState } from '@app/components/list/page-state';
import { RecordRow } from '@app/components/record-row/record-row';
import { Search } from '@app/components/search/search';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { PagedList } from '@app/core/paged-list';
import { SessionService } from '@app/core/session.service';
import { ChatRoom } from '@app/models/chat-room';
import { Residence } from '@app/models/residence';
import { isStaff, User } from '@app/models/user';
import { ResidenceService } from '@app/services/residence.service';
import { UnreadChats } from '@app/services/unread-chats';
import { containing } from '@app/util/query';
import { NAME, PICTURE } from '@app/util/selections';

/** Leads residents to their line to the gate, and the people at the gate to that of any resident. */
@Component({
  selector: 'gate-chat-list-page',
  imports: [Group, Header, IonBadge, IonContent, IonIcon, ListFrame, PageState, RecordRow, Search],
  templateUrl: './gate-chat-list-page.html',
  styleUrl: './gate-chat-list-page.scss',
})
export class GateChatListPage implements OnInit {
  private readonly navigation = inject(Navigation);
  private readonly residenceService = inject(ResidenceService);
  private readonly condo = injectCondo();
  private readonly user = inject(SessionService).user!;
  protected readonly unread = inject(UnreadChats);

  protected readonly isChatAgent = isStaff(this.user);
  protected readonly userResidences = this.user.getResidences();
  /**
   * An empty search leaves `identification` undefined, so that the units aren't narrowed down.
   */
  protected readonly residences = new PagedList<Residence>(
    ({ page, limit, search }) =>
      this.residenceService.getResidences(this.condo._id, {
        condo: this.condo._id,
        $page: page,
        $limit: limit,
        identification: search ? containing(search) : undefined,
      }),
    { pause: 700 },
  );
  protected readonly expandedCondoResidenceId = signal<string | null>(null);
  /**
   * One loader for each unit that was asked for, by the unit's id, so that its people outlast the
   * closing of the row.
   */
  private readonly condoResidenceUsers = new Map<string, Loaded<User[]>>();

  ngOnInit(): void {
    if (this.isChatAgent) {
      // Residents with no unit or with several stay on the page; only a single one leaves nothing
      // to choose.
      void this.residences.load();
    } else if (this.userResidences.length === 1) {
      this.goToGateChatRoom(this.userResidences[0]!);
    }
  }

  /**
   * Ionic keeps a page alive beneath those pushed onto it, so this also runs on the way back from
   * a room, when `ngOnInit` doesn't.
   */
  ionViewWillEnter(): void {
    this.unread.refresh();
  }

  /** A tap closes what is open, whichever unit it is on. */
  protected toggleExpandedCondoResidence(residence: Residence): void {
    // With unit A open, a tap on B only closes A, and a second tap opens B.
    if (this.expandedCondoResidenceId()) {
      this.expandedCondoResidenceId.set(null);
      return;
    }
    this.expandedCondoResidenceId.set(residence._id);
    const people = this.usersOf(residence);
    // People already loaded are kept, while an empty or failed answer is asked for again at the
    // next opening.
    if (!people.value()?.length) {
      void people.load();
    }
  }

  protected usersOf({ _id }: Residence): Loaded<User[]> {
    // The loader is stored before it is returned, so repeated calls for a unit share one object
    // and see the same load.
    const people =
      this.condoResidenceUsers.get(_id) ??
      new Loaded(() =>
        this.residenceService.getUsersFromResidence(this.condo._id, _id, {
          $select: NAME,
          $populate: [PICTURE],
        }),
      );
    this.condoResidenceUsers.set(_id, people);
    return people;
  }

  protected countOf({ _id }: Residence): number {
    // A unit can have several rooms, one for each resident: two rooms with 2 and 3 unread messages
    // give 5, no room gives 0.
    return this.unread
      .rooms()
      .filter(({ residence }) => residence?._id === _id)
      .reduce((total, room) => total + this.unread.countOf(room), 0);
  }

  protected goToGateChatRoom(residence: Residence, user = this.user): void {
    void this.navigation.push('GateChatRoomPage', { residence, user });
  }

  protected openRoom(chatRoom: ChatRoom): void {
    void this.navigation.push('GateChatRoomPage', { chatRoom });
  }
}
