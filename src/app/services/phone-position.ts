import { inject, Injectable } from '@angular/core';
import { Dialogs } from '@app/core/dialogs';
import { getPosition, hasPositionPermission, Position } from '@app/device/position';

const REFUSED = 1;

/** Asks the phone where it stands, for virtual keys that only work near their place. */
@Injectable({ providedIn: 'root' })
export class PhonePosition {
  private readonly dialogs = inject(Dialogs);

  /**
   * Yields nothing where there is no answer; by then the person knows why.
   * @param begins called when the phone starts to look
   */
  async find(begins: () => void): Promise<Position | undefined> {
    if (!(await this.isPermitted()) && !(await this.announce())) {
      return undefined;
    }
    begins();
    try {
      return await getPosition();
    } catch (error) {
      await this.explain((error as GeolocationPositionError).code);
      return undefined;
    }
  }

  private async isPermitted(): Promise<boolean> {
    try {
      return await hasPositionPermission();
    } catch {
      console.log({ error: 'Erro ao obter permissões do dispositivo' });
      // The phone asks by itself.
      return true;
    }
  }

  /** Says what the phone is about to ask. Whoever closes this otherwise has thought better of it. */
  private announce(): Promise<boolean> {
    return this.dialogs.confirm({
      title: 'Chave com geolocalização',
      message: 'Você precisa permitir acesso a sua localização para utilizar esta chave.',
      no: false,
      yes: 'Ok',
    });
  }

  private explain(code: number): Promise<unknown> {
    return code === REFUSED
      ? this.dialogs.alert({
          title: 'Localização não autorizada',
          message: 'Você precisa permitir acesso a localização para utilizar este serviço.',
        })
      : this.dialogs.failure('Não foi possivel obter sua localização atual, verifique sua conexão e tente novamente.');
  }
}
