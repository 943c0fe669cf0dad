import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Access } from '@app/models/access';
import { CondoContact, CondoVehicle } from '@app/models/contact';
import { idOf, Json } from '@app/models/entity';
import { GateOccurrence } from '@app/models/occurrence';
import { User } from '@app/models/user';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import type { VisitorDeviceRequest } from '@app/services/access.service';

/** Who stands at the gate, whom they visit and who has let them in, and what the service gets of it. */
export class AccessForm {
  readonly group;
  /** Who may have let the visitor in, while a unit is chosen. */
  readonly approvers = signal<readonly User[]>([]);
  /** Whether the unit is that of the visitor's last visit: another visitor doesn't keep it. */
  private isOfVisit = false;
  /** Who let the visitor in the last time. */
  private lastApprover?: User;
  /** Whether a liberation speaks for the visitor, not the gate itself. */
  isLiberated = false;
  private guests: readonly string[] = [];

  /** @param user answers for visitors who belong to no unit */
  constructor(private readonly user: User) {
    this.group = new FormGroup({
      visitor: new FormControl<CondoContact | null>(null, Validators.required),
      vehicle: new FormControl<CondoVehicle | null>(null),
      visitType: textControl(Validators.required),
      obs: textControl(),
      residence: new FormControl<PickedResidence | null>(null),
      approvedBy: new FormControl<User | null>(user, Validators.required),
    });
  }

  takeLiberation({ createdBy, residence, condoContacts }: GateOccurrence): void {
    const approvedBy = createdBy ?? this.user;
    this.isLiberated = true;
    this.guests = condoContacts.map(idOf);
    this.approvers.set([approvedBy]);
    this.group.patchValue({ approvedBy, residence });
  }

  /** Forgets the liberation: somebody has to be asked again. */
  dropLiberation(): void {
    const { approvedBy, residence } = this.group.controls;
    this.isLiberated = false;
    approvedBy.setValue(residence.value ? null : this.user);
  }

  /** The vehicle of somebody else doesn't stay chosen, nor does a liberation speak for whom it doesn't name. */
  setVisitor(visitor: CondoContact): void {
    const vehicle = visitor.condoVehicles.find(({ _id }) => _id === this.group.value.vehicle?._id) ?? null;
    this.group.patchValue({ visitor, vehicle });
    if (this.isLiberated && !this.guests.includes(visitor._id)) {
      this.dropLiberation();
    }
  }

  /** Takes another unit, whose people have to be asked. Without one, the visitor comes to the condo itself. */
  setResidence(residence: PickedResidence | null): void {
    this.isLiberated &&= !!residence;
    this.isOfVisit = false;
    this.lastApprover = undefined;
    const approvers = residence ? this.approversOf(residence) : [];
    this.approvers.set(approvers);
    this.group.patchValue({ residence, approvedBy: !residence || approvers.includes(this.user) ? this.user : null });
  }

  /** Most visitors come to the same people again, and leave from where they came in. What the gate has chosen stays. */
  takeVisit(last?: Access): void {
    if (this.isLiberated || (this.group.value.residence && !this.isOfVisit)) {
      return;
    }
    this.setResidence(last?.residence ?? null);
    this.isOfVisit = !!last?.residence;
    // Of whoever was asked before the gate made a key, a visit by it holds the name alone.
    const isApprover = ({ _id, fullName }: User) => _id === last?.approvedBy?._id || fullName === last?.approvedByName;
    // For people who have moved out, the gate answers.
    this.lastApprover = last && (this.approvers().find(isApprover) ?? this.user);
  }

  /**
   * Nobody has to be asked about a way out: it counts for whoever let the visitor in. Yields what takes that back, for a way
   * out that isn't recorded: that person hasn't been asked about the next way in.
   */
  takeLeave(): () => void {
    const { approvedBy } = this.group.controls;
    if (approvedBy.value || !this.lastApprover) {
      return () => undefined;
    }
    approvedBy.setValue(this.lastApprover);
    return () => approvedBy.reset();
  }

  /** Offers all who may let somebody into the unit, where only the author of a liberation was known. */
  offerPeopleOf(unit: PickedResidence): void {
    const known = this.approvers();
    this.approvers.set(this.approversOf(unit).map((person) => known.find(({ _id }) => _id === person._id) ?? person));
  }

  /** Owners let people in as well; for a unit in which there is nobody, the gate answers. */
  private approversOf({ users = [], voter }: PickedResidence): readonly User[] {
    const people = voter && !users.some(({ _id }) => _id === voter._id) ? [...users, voter] : users;
    return people.length ? people : [this.user];
  }

  access(): Json {
    const { visitor, vehicle, visitType, obs, residence, ...chosen } = this.group.getRawValue();
    // The last visit may have come after the tap for a way out, and with it a unit that nobody has to be asked in.
    const approvedBy = chosen.approvedBy ?? this.lastApprover;
    const access = Object.assign(new Access(), {
      status: 'APPROVED',
      condoVehicle: vehicle,
      type: visitType,
      residence,
      condoContact: visitor,
      approvedBy,
      approvedByName: approvedBy!.fullName,
      obs,
      source: this.isLiberated ? 'OCCURRENCE' : 'GATE',
    });
    return access.createBackObject();
  }

  deviceRequest(): VisitorDeviceRequest {
    const { visitor, vehicle, visitType, obs, residence, approvedBy } = this.group.getRawValue();
    return {
      condoContactId: visitor!._id,
      approvedByName: approvedBy!.fullName,
      accessType: visitType,
      residenceId: residence?._id,
      condoVehicleId: vehicle?._id,
      obs,
    };
  }
}
