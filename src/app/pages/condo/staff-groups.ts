/*
 * Shows who runs a condo: the owner in a group of their own, then a group for each entry of
 * `posts`, with its people or a line saying that there are none. The component changes nothing
 * itself: its buttons emit events, and the lists change when the parent hands in new staff. Two
 * separate flags decide whether the owner's button and those of the other posts appear.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Group } from '@app/components/group/group';
import { IonIcon } from '@app/components/ion-icon';
import { User } from '@app/models/user';
import { PersonRow } from '@app/pages/condo/person-row';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Staff } from '@app/services/condo.service';

/**
 * The owner is left out because that post holds a single person, while the template loops over
 * staff()[post.name] for the others.
 */
export type Post = Exclude<keyof Staff, 'owner'>;

/** The people who run a condo, by their posts. */
@Component({
  selector: 'staff-groups',
  imports: [CustomLabelsPipe, Group, IonButton, IonIcon, PersonRow],
  template: `
    <app-group heading="Síndico:">
      @if (canChangeOwner()) {
        <ion-button action fill="clear" (click)="changeOwner.emit()">
          <ion-icon slot="start" name="swap-horizontal" />
          Alterar
        </ion-button>
      }
      @if (staff().owner; as owner) {
        <person-row [person]="owner" />
      }
    </app-group>
    @for (post of posts; track post.name) {
      <app-group [heading]="post.heading">
        @if (canManage()) {
          <ion-button action fill="clear" (click)="add.emit(post.name)">
            <ion-icon slot="start" name="add" />
            Adicionar
          </ion-button>
        }
        @for (person of staff()[post.name]; track person._id) {
          <person-row [person]="person">
            @if (canManage()) {
              <ion-button
                fill="clear"
                color="danger"
                [attr.aria-label]="'Remover ' + person.fullName"
                (click)="remove.emit([post.name, person])"
              >
                <ion-icon slot="icon-only" name="trash-outline" />
              </ion-button>
            }
          </person-row>
        } @empty {
          <p>Este(a) {{ 'condo' | customLabelsPipe }} não possui {{ post.people }}</p>
        }
      </app-group>
    }
  `,
})
export class StaffGroups {
  readonly staff = input.required<Staff>();
  readonly canChangeOwner = input(false);
  readonly canManage = input(false);
  readonly changeOwner = output();
  readonly add = output<Post>();
  /**
   * The post goes along with the person, as the User alone doesn't tell from which list they are
   * to be removed.
   */
  readonly remove = output<[Post, User]>();

  /**
   * The order here is the order on the page. Each name is both the key into the staff and the
   * value that `add` and `remove` emit, so it has to match a key of Staff; the Portuguese texts
   * are for display.
   */
  protected readonly posts: { name: Post; heading: string; people: string }[] = [
    { name: 'admins', heading: 'Administradores:', people: 'administradores' },
    { name: 'gatekeepers', heading: 'Porteiros:', people: 'porteiros' },
    { name: 'janitors', heading: 'Zeladores:', people: 'zeladores' },
  ];
}
