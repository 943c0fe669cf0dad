/*
 * Edits the condo's own record and leads on to the pages for its staff, labels and settings.
 * `edited` gives the session's latest copy of the condo, and the picture, the menu entries and the
 * form all derive from it. Whenever the session reports a change, fill() merges the new record
 * into the form without touching fields changed here, and teaches the draft the new stored state.
 * Submitting sends the draft, then writes the same changes into the session before the page
 * closes.
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { FaceField } from '@app/components/face-field/face-field';
import { CepField } from '@app/components/form/cep-field';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { SelectField } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { CepAddress } from '@app/models/cep-address';
import { Condo } from '@app/models/condo';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { PageName } from '@app/core/page-table';
import { isManager } from '@app/models/user';
import { CondoService } from '@app/services/condo.service';
import { UtilService } from '@app/services/util.service';
import { requiredText } from '@app/util/form-validators';
import { digitsOf, formatCep, formatPhoneToShow, formatTypedCnpj } from '@app/util/formatters';

/** The condo's own record, and the ways to its staff, its words and its switches. */
@Component({
  selector: 'condo-admin-page',
  imports: [CepField, FaceField, Field, FormFrame, Group, Header, IonButton, IonContent, IonIcon, IonItem, IonLabel, SelectField],
  templateUrl: './condo-admin-page.html',
})
export class CondoAdminPage implements OnInit {
  /** The condo on show. Without it, the one in which the person works. */
  readonly condo = input<Condo>();

  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  readonly page = injectPage();

  private readonly defaultCondo = injectCondo();
  /**
   * Goes through the session, so a record that was handed in when the page opened is replaced by a
   * newer one.
   */
  protected readonly edited = computed(() => this.session.latest(this.condo() ?? this.defaultCondo));
  protected readonly picture = linkedSignal<File | null, File | null>({
    source: () => this.edited().pictures[0] ?? null,
    // `shown` is the previous source and value. If their ids differ, a picture was picked here and
    // it stays; otherwise the stored one is taken. With A stored and B picked, a new record with C
    // still shows B; with A untouched, it shows C.
    computation: (stored, shown) => (shown && shown.value?._id !== shown.source?._id ? shown.value : stored),
  });
  /**
   * The staff page depends on the person's role and the configuration page on the condo's
   * selfConfig, while the labels page is offered in any case.
   */
  protected readonly entries = computed(() => {
    const { selfConfig } = this.edited();
    const entries: { page: PageName; name: string; icon: string; isOn: boolean }[] = [
      { page: 'CondoAdminsPage', name: 'Colaboradores', icon: 'people-outline', isOn: isManager(this.session.user) },
      {
        page: 'CondoCustomLabelsPage',
        name: `Rótulos do(a) ${this.defaultCondo.words.condo.singular}`,
        icon: 'pricetags-outline',
        isOn: true,
      },
      { page: 'CondoConfigPage', name: 'Configurações', icon: 'settings-outline', isOn: selfConfig === 'ENABLED' },
    ];
    return entries.filter(({ isOn }) => isOn);
  });

  /**
   * The lengths count the formatted text, not the digits: a CNPJ has 14 digits and 4 marks, which
   * makes 18, and a CEP has 8 digits and a hyphen, which makes 9. Whoever changes a mask must
   * change these too.
   */
  protected readonly condoForm = new FormGroup({
    name: textControl(requiredText, Validators.minLength(3)),
    phone: textControl(Validators.required, Validators.minLength(13), Validators.maxLength(15)),
    cnpj: textControl(Validators.required, Validators.minLength(18), Validators.maxLength(18)),
    zipCode: textControl(Validators.required, Validators.minLength(9), Validators.maxLength(9)),
    address: textControl(requiredText, Validators.minLength(5)),
    number: textControl(requiredText),
    city: textControl(requiredText, Validators.minLength(3)),
    state: textControl(Validators.required),
    type: textControl() as FormControl<Condo['type']>,
  });
  protected readonly fields = this.condoForm.controls;
  /**
   * The texts that the last fill() took from the record, in the form's format. It is unset until
   * the first one.
   */
  private stored?: ReturnType<typeof this.condoForm.getRawValue>;
  /**
   * Form and picture are turned into a body by the same bodyOf() that fill() uses for the stored
   * record, so the two can be compared like with like.
   */
  private readonly draft = new Draft(() => this.bodyOf(this.condoForm.getRawValue(), this.picture()));
  protected readonly addressFields = [this.fields.address, this.fields.city, this.fields.state];
  protected readonly states = inject(UtilService)
    .getUfList()
    .map((code) => ({ value: code, label: code }));
  protected readonly types = Object.values(Condo.condoTypes).map(({ type, label }) => ({ value: type, label }));
  protected readonly maskCnpj = formatTypedCnpj;

  ngOnInit(): void {
    // The type is shown but can't be changed. getRawValue() still includes disabled controls, so
    // it stays part of the body.
    this.fields.type.disable();
    // The first filling also comes through this subscription, since nothing else here calls
    // fill(). It ends with the page.
    this.session.userChangedEmmitter.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => this.fill());
  }

  /** Somebody else of the management may save the record meanwhile. What was changed here stays. */
  private fill(): void {
    const { name, phones, cnpj, zipCode, address, number, city, state, type } = this.edited();
    // Formatted just as the form shows it. Raw digits would differ from the shown text and make
    // untouched fields look changed.
    const stored = {
      name,
      phone: formatPhoneToShow(phones[0] ?? ''),
      cnpj: this.maskCnpj(`${cnpj ?? ''}`),
      zipCode: formatCep(zipCode ?? ''),
      address: address ?? '',
      number: `${number ?? ''}`,
      city: city ?? '',
      state: state ?? '',
      type,
    };
    const shown = this.condoForm.getRawValue();
    // On the first run there is no former state, so the form is compared with itself and each
    // field counts as untouched.
    const former = this.stored ?? shown;
    const fields = Object.keys(stored) as (keyof typeof stored)[];
    // A field takes the new value if it still shows the former one. With "Sol" formerly stored and
    // "Lua" arriving, a field showing "Sol" becomes "Lua", but one where "Mar" was typed keeps
    // "Mar".
    const news = fields.filter((field) => shown[field] === former[field] && shown[field] !== stored[field]);
    this.condoForm.patchValue(Object.fromEntries(news.map((field) => [field, stored[field]])));
    this.stored = stored;
    // Learns the whole record, including fields whose typed text stayed, so that those still
    // differ from what is stored.
    this.draft.learn(this.bodyOf(stored, this.edited().pictures[0]));
  }

  protected fillAddress(found: CepAddress): void {
    this.fields.address.setValue(found.streetAndNeighbourhood);
    this.fields.city.setValue(found.localidade);
    this.fields.state.setValue(found.uf);
  }

  protected async open(page: PageName): Promise<void> {
    // The staff page has no `condo` input and works on the injected condo. The cast is needed
    // because the parameters' type can't be narrowed for a page known only at run time.
    await this.navigation.openModal(page, (page === 'CondoAdminsPage' ? {} : { condo: this.edited() }) as never);
  }

  protected async onSubmit(): Promise<void> {
    const condo = this.edited();
    const picture = this.picture();
    // Condo, picture and changes are read before the wait, as fill() may run during the request
    // and move the draft's base.
    const changes = this.draft.changes();
    const { done } = await this.actions.run({
      loading: `Atualizando ${condo.words.condo.singular}...`,
      request: () => this.condoService.updateCondo(condo._id, this.draft),
      failure: ({ message, originalErrorMessage }) => ({
        title: 'Falha ao atualizar os dados',
        message: `Não foi possível atualizar os dados.\nErro: ${message || this.reasonOf(originalErrorMessage)}`,
        button: 'OK',
      }),
    });
    if (!done) {
      return;
    }
    const { pictures, ...texts } = changes;
    // The draft holds pictures as ids, but the session's condo needs the File itself. So the ids
    // are replaced by the shown picture followed by the condo's other ones, and just when the
    // pictures have changed.
    this.session.changeCondo(condo, { ...texts, ...(pictures && { pictures: [picture!, ...condo.pictures.slice(1)] }) });
    await this.page.close();
    await this.dialogs.success('Dados atualizados com suceesso', 2500);
  }

  /**
   * Puts a clash of unique keys into words a person can act on; other texts pass through
   * unchanged.
   */
  private reasonOf(text: string): string {
    return text.includes('duplicate key error')
      ? `Já existe um(a) ${this.edited().words.condo.singular} com este nome nesta cidade.`
      : text;
  }

  /** Of phones and pictures only the first one is shown here: the others stay. */
  private bodyOf({ phone, cnpj, ...texts }: ReturnType<typeof this.condoForm.getRawValue>, picture?: File | null) {
    // The first entry is replaced and the rest appended as stored: phones [a, b] with c typed
    // become [c, b]. Sending the first one alone would drop b.
    const { phones, pictures } = this.edited();
    return {
      ...texts,
      cnpj: digitsOf(cnpj),
      phones: [digitsOf(phone), ...phones.slice(1)],
      pictures: [picture, ...pictures.slice(1)].map(idOf),
    };
  }

  protected sayWhatIsMissing(): void {
    void this.dialogs.failure('Preencha todos os campos');
  }
}
