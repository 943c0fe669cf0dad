/*
 * Turns whatever a request failed with into one AppError that pages can show. `build` lets a
 * finished AppError through, logs anything else, and picks the kind: timeout, lost connection, or
 * ResponseError for the rest. ResponseError takes the error text out of the body, cuts the code
 * off before the first colon and copies the matching texts from the ERRORS table. A code that
 * isn't in the table leaves the texts empty. `reasonOf` then condenses such an error to one
 * string.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Observable, throwError } from 'rxjs';

/** Thrown where the app itself is wrong: the browser tests fail on them. */
const MISTAKES = [RangeError, ReferenceError, TypeError];

/** What pages get of any failed request: Portuguese texts ready for an alert, and a type code. */
export class AppError {
  /**
   * Key and value differ for the first two, so compare with the constants and not with their
   * names. `type` can also hold codes that are missing here, since any key of ERRORS may end up in
   * it.
   */
  static readonly TYPES = {
    CONNECTION_ERROR: 'CONNECTION_FAILURE',
    TIMEOUT_ERROR: 'TIMEOUT_FAILURE',
    INACTIVE_USER: 'INACTIVE_USER',
    INVALID_CREDENTIALS: 'INVALID_CREDENTIALS',
    UNREGISTERED_USER: 'UNREGISTERED_USER',
    UNKNOW_ERROR: 'UNKNOW_ERROR',
    RESERVATION_DEFAULTER_FORBIDDEN: 'RESERVATION_DEFAULTER_FORBIDDEN',
    RESERVATION_EXCEEDS_MAX_QUOTA: 'RESERVATION_EXCEEDS_MAX_QUOTA',
    RESERVATION_EXCEEDS_MAX_ACTIVE: 'RESERVATION_EXCEEDS_MAX_ACTIVE',
  } as const;

  name = '';
  type = '';
  messageTitle = '';
  message = '';
  originalErrorMessage = '';
  /** No second try helps, because something has changed. Then the error's own words replace those of the page. */
  isFinal = false;

  /**
   * The order of the checks matters: ResponseError comes last because it accepts anything, even
   * undefined.
   */
  static build(failure: unknown): AppError {
    // An error that was already built, such as one from `throwTimeoutError`, keeps its kind and
    // texts and isn't logged again.
    if (failure instanceof AppError) {
      return failure;
    }
    // A mistake of the app is logged whole, with its stack. It still goes on to become a
    // ResponseError, so the page gets an answer too.
    if (MISTAKES.some((kind) => failure instanceof kind)) {
      console.error(failure);
    } else {
      console.log(describe(failure));
    }
    // Goes by name, so it catches the TimeoutError of RxJS as well as the DOMException that
    // browsers raise under the same name.
    if (memberOf(failure, 'name') === 'TimeoutError') {
      return new RequestTimeoutError();
    }
    // Angular gives status 0 when no answer could be read, so there is no body to look into.
    if (failure instanceof HttpErrorResponse && failure.status === 0) {
      return new ConnectionError();
    }
    // So answers the server in front when the service's own answer doesn't come in time.
    if (failure instanceof HttpErrorResponse && failure.status === 504) {
      return new RequestTimeoutError();
    }
    // For an HTTP failure this hands on the parsed body: out of { error: { error: 'RECORD_GONE: x'
    // } } comes { error: 'RECORD_GONE: x' }. With an empty body the failure itself goes on; its
    // `error` is just as empty, so no texts are set.
    return new ResponseError(memberOf(failure, 'error') || failure);
  }

  /** For `timeout({ with })`: what a request fails with that takes too long. */
  static throwTimeoutError(): Observable<never> {
    // The factory makes a new error for each subscription, so a retried request doesn't share one.
    return throwError(() => new RequestTimeoutError());
  }
}

/**
 * Its texts are fixed, as no answer came that could name a code. Subclass fields are set after
 * those of the base, so they replace the empty defaults.
 */
export class RequestTimeoutError extends AppError {
  override name = 'Timeout Error';
  override type = AppError.TYPES.TIMEOUT_ERROR;
  override messageTitle = 'Tempo máximo de requisição excedido';
  override message = 'Verifique a qualidade de sua conexão e tente novamente.';
  override originalErrorMessage = 'timeout';
}

export class ConnectionError extends AppError {
  override name = 'Connection error';
  override type = AppError.TYPES.CONNECTION_ERROR;
  override messageTitle = 'Conexão não encontrada';
  override message = 'Verifique se você está conectado á internet e tente novamente.';
  override originalErrorMessage = 'connection error';
}

/**
 * Copied onto the error as a whole, so these names must match the fields of AppError.
 */
interface ErrorTexts {
  messageTitle: string;
  message: string;
}

/** Said where something was changed between the first try, whose answer got lost, and the second. */
export const FIRST_TRY_COUNTS = 'Seu primeiro envio já tinha sido registrado. O que você mudou depois não foi salvo.';

/** Texts by the code that stands before the first colon of the server's error text. */
const ERRORS: Readonly<Record<string, { pt: ErrorTexts; isFinal?: boolean }>> = {
  // Any page may have stood open while this happened.
  FEATURE_OFF: {
    pt: { messageTitle: 'Função desativada', message: 'A administração desativou esta função.' },
    isFinal: true,
  },
  RECORD_GONE: {
    pt: { messageTitle: 'Registro não encontrado', message: 'Este registro foi apagado ou não está mais disponível para você.' },
    isFinal: true,
  },
  UNIT_LEFT: {
    pt: { messageTitle: 'Sem acesso', message: 'Você não faz mais parte desta unidade.' },
    isFinal: true,
  },
  PERSON_WAITS: {
    pt: {
      messageTitle: 'Aguardando aprovação',
      message: 'A administração ainda não aprovou esta pessoa. Tente novamente depois da aprovação.',
    },
    isFinal: true,
  },
  RESIDENT_LEFT: {
    pt: { messageTitle: 'Conversa encerrada', message: 'Esta pessoa não faz mais parte desta unidade e não recebe mais mensagens.' },
    isFinal: true,
  },
  RECORD_CLOSED: {
    pt: { messageTitle: 'Registro encerrado', message: 'Este registro já foi encerrado e não pode mais ser alterado.' },
    isFinal: true,
  },
  COMMENTS_BLOCKED: {
    pt: { messageTitle: 'Comentários bloqueados', message: 'Aqui só a administração pode comentar.' },
    isFinal: true,
  },
  WRONG_DAY: {
    pt: { messageTitle: 'Data incorreta', message: 'Esta data não é aceita. Confira-a, e também a data e a hora do seu aparelho.' },
    isFinal: true,
  },
  TOO_LONG: {
    pt: { messageTitle: 'Texto longo demais', message: 'O que você escreveu é longo demais. Encurte-o ou anexe-o como arquivo.' },
    isFinal: true,
  },
  RECORD_CHANGED: {
    pt: { messageTitle: 'Registro alterado', message: 'Outra pessoa acabou de alterar este registro. Tente novamente.' },
  },
  FIRST_TRY_COUNTS: {
    pt: { messageTitle: 'Já registrado', message: FIRST_TRY_COUNTS },
    isFinal: true,
  },
  OWNER_IS_ADMIN: {
    pt: { messageTitle: 'É o síndico', message: 'O síndico é sempre administrador também. Para mudar isso, altere antes o síndico.' },
    isFinal: true,
  },
  INACTIVE_USER: {
    pt: {
      messageTitle: 'Usuário desativado',
      message:
        'Seu usuário ainda não foi ativado, para continuar usando o sistema clique no botão ativar e um email será enviado para você contendo o link de ativação.',
    },
  },
  INVALID_CREDENTIALS: {
    pt: {
      messageTitle: 'Email e/ou senha inválidos',
      message: 'Verifique se você digitou corretamente seu email e sua senha.',
    },
  },
  UNREGISTERED_USER: {
    pt: {
      messageTitle: 'Email e/ou senha inválidos',
      message: 'Verifique se você digitou corretamente seus dados de acesso.',
    },
  },
  INVALID_PASSWORD: {
    pt: { messageTitle: 'Senha inválida', message: 'A senha atual fornecida está incorreta.' },
  },
  MAILS_SENT: {
    pt: {
      messageTitle: 'E-mail já enviado',
      message: 'Já enviamos este e-mail várias vezes hoje. Procure por ele na caixa de entrada e no spam.',
    },
    isFinal: true,
  },
  CONDO_OWNER: {
    pt: { messageTitle: 'Você é o síndico', message: 'Passe a função de síndico a outra pessoa antes de excluir sua conta.' },
  },
  RESERVATION_DEFAULTER_FORBIDDEN: {
    pt: {
      messageTitle: 'Ops...',
      message: 'Parece que sua unidade não tem permissão para registrar esta solicitação. Para maiores detalhes, procure a administração.',
    },
  },
  RESERVATION_EXCEEDS_MAX_QUOTA: {
    pt: {
      messageTitle: 'Limite de reservas atingido',
      message: 'Esta residência atingiu a cota máxima de reservas simultâneas.',
    },
  },
  RESERVATION_EXCEEDS_MAX_ACTIVE: {
    pt: {
      messageTitle: 'Limite de reservas atingidos',
      message: 'Esta residência atingiu a cota de reservas ativas para este local de reserva.',
    },
  },
  RESERVATION_PERIOD_TAKEN: {
    pt: { messageTitle: 'Período já reservado', message: 'Alguém acabou de reservar este período. Escolha outro.' },
  },
  RESERVATION_PERIOD_CLOSED: {
    pt: { messageTitle: 'Período indisponível', message: 'Este período não está aberto para reservas. Escolha outro.' },
  },
  RESERVATION_LOCAL_CLOSED: {
    pt: { messageTitle: 'Local indisponível', message: 'Este local não está recebendo reservas no momento.' },
  },
  RESERVATION_APPROVED: {
    pt: {
      messageTitle: 'Reserva aprovada',
      message: 'Esta reserva acabou de ser aprovada. Para cancelá-la, confira antes as multas.',
    },
    isFinal: true,
  },
  RESERVATION_CANCELED: {
    pt: { messageTitle: 'Reserva cancelada', message: 'Esta reserva foi cancelada.' },
  },
  MAINTENANCE_NEVER_DUE: {
    pt: {
      messageTitle: 'Nenhuma data',
      message: 'A frequência, o intervalo e os dias escolhidos nunca se encontram. Confira-os e salve de novo.',
    },
    isFinal: true,
  },
  MAINTENANCE_DATE_ANSWERED: {
    pt: {
      messageTitle: 'Data já executada',
      message: 'Já existe uma execução registrada para esta data. Confira a data de referência antes de salvar de novo.',
    },
    isFinal: true,
  },
  'E11000 duplicate key error collection': {
    pt: { messageTitle: 'Registro já existente', message: 'Esse registro já está cadastrado no sistema' },
  },
};

/**
 * Stands for a refusal by the server and for every failure that fits no other kind. Its type stays
 * empty when the body has no `error` member, and is UNKNOW_ERROR when it has one that the table
 * doesn't know.
 */
export class ResponseError extends AppError {
  readonly ERRORS = ERRORS;
  override name = 'Response Error';

  /** @param originalError the body of the failed answer; some callers show its `message`. */
  constructor(readonly originalError: unknown) {
    super();
    const error = memberOf(originalError, 'error');
    // An empty text counts as none and leaves the defaults of AppError.
    if (error) {
      this.setErrorMessage(error);
    }
  }

  /**
   * Clears the texts, type and finality first, so that a second call with an unknown code doesn't
   * keep those of the first.
   */
  setErrorMessage(value: unknown): void {
    this.messageTitle = '';
    this.message = '';
    this.type = AppError.TYPES.UNKNOW_ERROR;
    this.isFinal = false;
    // An object in place of a text ends here, with the unknown type and no words for the page.
    if (typeof value !== 'string') {
      return;
    }
    this.originalErrorMessage = value;
    // In 'RECORD_GONE: x' the colon stands at 11, so the first 11 characters are the code. Without
    // a colon indexOf gives -1, which slice would take as all but the last character; the 0 makes
    // the code empty instead.
    const code = value.slice(0, Math.max(0, value.indexOf(':')));
    // The code comes from outside. A plain lookup would also find inherited members such as
    // `toString`, which have no `pt`.
    if (Object.hasOwn(ERRORS, code)) {
      this.type = code;
      Object.assign(this, ERRORS[code].pt);
      // Most entries carry no flag, and the missing one must become false.
      this.isFinal = !!ERRORS[code].isFinal;
    }
  }
}

/** What the service says of a refusal, as a code, a colon and a text. A lost line has no reason. */
export function reasonOf(error: AppError): string {
  // Final errors answer with the Portuguese text of the table, not with the server's.
  if (error.isFinal) {
    return error.message;
  }
  // Here the server's text comes back whole, code included: 'RESERVATION_PERIOD_TAKEN: x' stays as
  // it is. Timeouts, lost connections and texts without a colon give an empty string.
  return error instanceof ResponseError && error.originalErrorMessage.includes(':') ? error.originalErrorMessage : '';
}

/**
 * Reads from a value of unknown shape without throwing. Null needs its own check because its
 * typeof is 'object' as well; null, undefined and primitives such as a thrown string give
 * undefined.
 */
function memberOf(value: unknown, member: string): unknown {
  return typeof value === 'object' && value !== null ? (value as Record<string, unknown>)[member] : undefined;
}

/** For the log: bodies, queries and e-mail addresses hold personal data and keys, so they stay out. */
function describe(failure: unknown): string {
  if (failure instanceof HttpErrorResponse) {
    // First everything from the first ? or # goes, then each path segment with an @, plain or
    // encoded as %40, turns into an ellipsis. So /users/<mail>/reset?activationKey=secret is
    // logged as /users/…/reset. A failure without a URL leaves the place empty.
    const path = failure.url?.replace(/[?#].*/, '').replace(/[^/]+(@|%40)[^/]+/g, '…');
    return `Request failed: ${failure.status} ${path ?? ''}`;
  }
  // Names the kind and not the content: a thrown string is logged as 'string', and an error's
  // message stays out.
  return `Request failed: ${memberOf(failure, 'name') ?? typeof failure}`;
}
