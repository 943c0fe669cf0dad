/*
 * Checks what the REST client sends and what its callers get, against Angular's testing backend. A
 * test subscribes, takes the waiting request with `expectOne` and answers it with `flush`, in this
 * order, because `HttpClient` sends nothing before a subscription. The two interceptors run as
 * part of the client, while the session is a plain object that tests change in place. Uploads
 * don't go through `HttpClient`, so their block replaces `XMLHttpRequest` instead.
 */
import { HttpHeaders, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { API_V1_URL, AppEnvironment, OutsideServices } from '../../settings';
import { registerFile } from '@app/device/file-transfer';
import { AppError } from '@app/models/app-error';
import { toQuery } from '@app/util/query';
import { Draft } from './draft';
import { HttpService } from './http.service';
import { noCacheInterceptor, whiteLabelInterceptor } from './interceptors';
import { SessionService } from './session.service';

describe('HttpService', () => {
  let http: HttpService;
  // The service reads both fields anew for each header it builds, so an assignment here works from
  // the next request on.
  let session: { token: string; authorizationHeader: string };
  let service: HttpTestingController;

  beforeEach(() => {
    session = { token: '', authorizationHeader: '' };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([noCacheInterceptor, whiteLabelInterceptor])),
        provideHttpClientTesting(),
        { provide: SessionService, useValue: session },
      ],
    });
    http = TestBed.inject(HttpService);
    service = TestBed.inject(HttpTestingController);
    vi.spyOn(console, 'log').mockReturnValue();
  });

  afterEach(() => {
    // Fails when a request went out that no `expectOne` has taken. Each test thereby also proves
    // that nothing more was sent.
    service.verify();
    vi.restoreAllMocks();
    // Stubbed globals and fake timers outlast a test, and would change the ones after it.
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  it('prefers the token to the stored credentials', () => {
    const authorization = () => http.createAuthorizationHeader().get('Authorization');
    expect(authorization()).toBe('Basic ');
    session.authorizationHeader = 'abc';
    expect(authorization()).toBe('Basic abc');
    // The stored credentials stay set, so this shows that the token wins over them.
    session.token = 'xyz';
    expect(authorization()).toBe('Bearer xyz');
  });

  it('encodes the address of a read once, and leaves those of changes alone', () => {
    // `encodeURI` turns `[0]` into `%5B0%5D` but leaves `$`, `&` and `=` alone.
    http.get(`${API_V1_URL}condos/?$populate[0]=picture&$sort=-createdAt`).subscribe();
    // Encoded a second time, `%2F` would become `%252F` and name another user.
    http.get(`${API_V1_URL}users/a%2Fb@x.com`, { encoded: true }).subscribe();
    http.put(`${API_V1_URL}condos/[1]`, '').subscribe();

    service.expectOne(`${API_V1_URL}condos/?$populate%5B0%5D=picture&$sort=-createdAt`).flush([]);
    service.expectOne(`${API_V1_URL}users/a%2Fb@x.com`).flush({});
    service.expectOne(`${API_V1_URL}condos/[1]`).flush({});
  });

  /** A form of a record, and the answer that its next call waits for. */
  const formOf = <T extends object>(url: string, opened: T) => {
    // The draft reads this through its callback, so an assignment stands for typing in the form.
    let shown = opened;
    const draft = new Draft(() => shown);
    // `update` throws for a draft without `formers`, so the form has to start before the first
    // save.
    draft.start();
    const save = (changes: Partial<T>) => {
      // Changes are laid over the record as it was opened, not over the last save. An empty object
      // therefore puts the form back to its first state.
      shown = { ...opened, ...changes };
      const saved = vi.fn();
      // Without an error handler, RxJS would report the refused change below as an uncaught error.
      const call = http.update(url, draft).subscribe({ next: saved, error: () => undefined });
      return { call, saved };
    };
    // `update` appends the draft's query to the address, so only its beginning is known. The
    // method tells the change from the read that goes to the same address.
    const sent = () => service.expectOne((request) => request.method === 'PUT' && request.url.startsWith(url));
    return { save, sent };
  };

  it('adds to a list as it stands by now, and again when somebody was faster', async () => {
    // Lets the test run through any wait between the conflict and the next try at once.
    vi.useFakeTimers();
    const url = `${API_V1_URL}condos/c1/rating-local/r1`;
    // A list only goes whole, so `update` first reads the record, and the PUT waits for that
    // answer.
    const { save, sent } = formOf(url, { items: ['a'] });
    const { saved } = save({ items: ['a', 'mine'] });
    // `url` leaves out the params, here `$select`, so it equals the plain address.
    const read = (record: object) => service.expectOne((request) => request.method === 'GET' && request.url === url).flush(record);
    read({ items: ['a'], updatedAt: 't1' });
    const first = sent();
    expect(first.request.url).toContain('&updatedAt=t1');
    first.flush({ error: 'RECORD_CHANGED: by others' }, { status: 409, statusText: 'Conflict' });
    await vi.runAllTimersAsync();
    read({ items: ['a', 'theirs'], updatedAt: 't2' });
    const second = sent();
    // The form added `mine` to `['a']`, and the record holds `['a', 'theirs']` by now. The
    // addition is made again in the newer list, so neither entry gets lost.
    expect(second.request.body).toEqual({ items: ['a', 'mine', 'theirs'] });
    second.flush({});
    // The conflict stays inside `update`: the caller hears of one success and nothing of the first
    // try.
    expect(saved).toHaveBeenCalledOnce();
  });

  it('sends again what got no answer, as the form has it by then', () => {
    const { save, sent } = formOf(`${API_V1_URL}condos/c1/pets/p1`, { name: 'Rex', color: 'preto' });
    save({ color: '' });
    // A refusal is an answer too. The refused `color` is no longer part of what is sent below.
    sent().flush({}, { status: 400, statusText: 'Bad Request' });
    const lose = (changes: object) => {
      const { call } = save(changes);
      const { request } = sent();
      // Ends the call before any answer, so the form can't know whether the change was stored.
      call.unsubscribe();
      return request;
    };
    // The form shows Max twice, then Rex again as at the start. Since Max may have been stored,
    // the third call has to send Rex, although the form no longer differs from the opened record.
    const [first, second, back] = [lose({ name: 'Max' }), lose({ name: 'Max' }), lose({})];
    // The same query marks both as one change.
    expect(second.url, 'a second try').toBe(first.url);
    expect(back.body).toEqual({ name: 'Rex' });
    // Rex was sent in between, so this Max is a new change and mustn't pass for a repeat of the
    // first.
    expect(lose({ name: 'Max' }).url, 'the same change after another one').not.toBe(first.url);
  });

  it('hands over the total of a list beside the page', () => {
    const pages: unknown[] = [];
    http.getList(`${API_V1_URL}condos/`, { $limit: 1 }).subscribe((page) => pages.push(page));
    service.expectOne(`${API_V1_URL}condos/?$limit=1`).flush([{}], { headers: { Count: '31' } });
    // The total is handed on as the header's text, and is independent of the one entry on this
    // page.
    expect(pages).toEqual([{ count: '31', items: [{}] }]);
  });

  it('marks requests with the brand and keeps those to the REST service out of caches', () => {
    // The interceptor's headers replace a value that the caller has set.
    const headers = new HttpHeaders({ 'Cache-Control': 'max-age=60' });
    http.get(`${API_V1_URL}condos/`, { headers }).subscribe();
    http.post('https://api.example.com/api/v2/panics/1', '').subscribe();

    const v1 = service.expectOne(`${API_V1_URL}condos/`).request.headers;
    const v2 = service.expectOne('https://api.example.com/api/v2/panics/1').request.headers;
    // Only the first address contains that of the REST service. The other request gets the brand,
    // but no cache headers.
    expect([v1.get('Cache-Control'), v1.get('Pragma')]).toEqual(['no-cache', 'no-cache']);
    expect([v2.get('Cache-Control'), v2.get('Pragma')]).toEqual([null, null]);
    expect([v1.get('x-white-label'), v2.get('x-white-label')]).toEqual(Array(2).fill(AppEnvironment.whiteLabel));
  });

  // The interceptor looks at the address including its params, so both spellings of the query have
  // to match.
  it.each([
    ['query text', `${API_V1_URL}users/me?$select=condos`, undefined],
    ['query object', `${API_V1_URL}users/me`, toQuery({ $select: 'condos' })],
  ])("drops condos of other brands from the signed-in user's lists (%s)", (_, url, params) => {
    const ours = { _id: '1', whiteLabel: AppEnvironment.whiteLabel };
    const foreign = { _id: '2', whiteLabel: 'another' };
    let user: unknown;
    http.get(url, { params }).subscribe((answer) => (user = answer));
    // An entry without a brand and a bare id don't match either, and are dropped like the foreign
    // one.
    service
      .expectOne(`${API_V1_URL}users/me?$select=condos`)
      .flush({ condos: [foreign, ours, { _id: '3' }, 'bare id'], condosAdmin: [foreign], defaultCondo: foreign });
    // Lists that the answer lacks come out empty, while `defaultCondo` is no list and stays as it
    // came.
    expect(user).toEqual({
      condos: [ours],
      condosAdmin: [],
      condosOwner: [],
      condosJanitor: [],
      condosRequester: [],
      condosGatekeeper: [],
      defaultCondo: foreign,
    });
  });

  it('takes a record away, also one that is gone already', () => {
    const outcomes: string[] = [];
    // Each status is answered once: a refusal from the service isn't sent again, or `verify` would
    // find a second request.
    for (const status of [404, 403]) {
      http.remove(`${API_V1_URL}condos/c/pets/p`).subscribe({ next: () => outcomes.push('gone'), error: () => outcomes.push('failed') });
      service.expectOne(`${API_V1_URL}condos/c/pets/p`).flush({}, { status, statusText: 'refused' });
    }
    expect(outcomes).toEqual(['gone', 'failed']);
  });

  it('looks a postal code up three times before it gives up', async () => {
    vi.useFakeTimers();
    const failures: AppError[] = [];
    http.consultarCEP('01001000').subscribe({ error: (error) => failures.push(error) });
    // One try and two repeats, each given up after 5000 ms, make 15 seconds until the failure.
    for (let attempt = 1; attempt <= 3; attempt++) {
      const request = service.expectOne(`${OutsideServices.postalCodeUrl}ws/01001000/json/`);
      // This goes to an outside service, which mustn't receive the person's credentials.
      expect(request.request.headers.has('Authorization')).toBe(false);
      await vi.advanceTimersByTimeAsync(5000);
    }
    expect(failures.map((failure) => failure.type)).toEqual([AppError.TYPES.TIMEOUT_ERROR]);
  });

  it('tells an unknown postal code from one with an address', () => {
    const answers: boolean[][] = [];
    const ask = (answer: object) => {
      http.consultarCEP('01001000').subscribe((address) => answers.push([address.erro, address.hasData()]));
      service.expectOne(`${OutsideServices.postalCodeUrl}ws/01001000/json/`).flush(answer);
    };
    // An unknown code comes as a successful answer with `erro` set, so it arrives through `next`.
    ask({ erro: true });
    ask({ cep: '01001-000', localidade: 'São Paulo' });
    expect(answers).toEqual([
      [true, false],
      [false, true],
    ]);
  });

  describe('uploadFile', () => {
    let requests: FakeRequest[];
    let answer: string;

    // Answers within `send`, with success and the text that the test has chosen.
    class FakeRequest {
      upload = {};
      headers: Record<string, string> = {};
      url = '';
      file?: globalThis.File;
      status = 200;
      /**
       * Read when the request is made, so a test sets `answer` before it uploads.
       */
      responseText = answer;
      onload?: () => void;
      abort = vi.fn();
      open(_: string, url: string) {
        this.url = url;
      }
      setRequestHeader(name: string, value: string) {
        this.headers[name] = value;
      }
      send(form: FormData) {
        this.file = form.get('file') as globalThis.File;
        requests.push(this);
        this.onload?.();
      }
    }

    beforeEach(() => {
      requests = [];
      answer = '[{"_id":"f1"}]';
      vi.stubGlobal('XMLHttpRequest', FakeRequest);
    });

    it('sends a picked file by its address, before anybody listens', async () => {
      session.token = 'xyz';
      // `uploadFile` starts at the call, not at the subscription as the other methods do.
      const upload = http.uploadFile(registerFile(new Blob(['x']), 'pic.jpg'), undefined, true, 'abc');
      // The upload first awaits its input and the table of file types, so the request comes a
      // little later.
      await vi.waitFor(() => expect(requests).toHaveLength(1));
      expect(requests[0].url).toBe(`${API_V1_URL}condos/abc/files/upload?faceCrop=true`);
      expect(requests[0].headers).toEqual({ Authorization: 'Bearer xyz' });
      // The blob has no type of its own, so it follows from the ending `.jpg`.
      expect([requests[0].file?.name, requests[0].file?.type]).toEqual(['pic.jpg', 'image/jpeg']);
      // The result is kept in a promise, so a late subscriber still gets it.
      expect(await new Promise((resolve) => upload.subscribe((file) => resolve(file?._id)))).toBe('f1');
    });

    it('names a file without a name by the time, and drops what follows "?"', async () => {
      const picked = () => registerFile(new Blob(['x'], { type: 'image/png' }), 'x');
      // Of several files, only the first is uploaded.
      http.uploadFile([{ fullPath: picked(), name: '' }, 'ignored']).subscribe();
      http.uploadFile({ fullPath: picked(), name: 'pic.jpg?169' }).subscribe();
      await vi.waitFor(() => expect(requests).toHaveLength(2));
      // The name is `file` and the present time in milliseconds, which has 13 digits.
      expect(requests[0].file?.name).toMatch(/^file\d{13}$/);
      // The picked file's own type wins over the one that its name suggests.
      expect([requests[1].file?.name, requests[1].file?.type]).toEqual(['pic.jpg', 'image/png']);
    });

    it.each([
      ['[]', undefined],
      ['null', undefined],
      ['', SyntaxError],
    ])('settles the answer %j', async (text, failure) => {
      answer = text;
      // Both outcomes resolve, so that the test can look at a failure as at a value.
      const result = new Promise((resolve) =>
        http.uploadFile(registerFile(new Blob(['x']), 'a.png')).subscribe({ next: resolve, error: resolve }),
      );
      if (failure) {
        expect(await result).toBeInstanceOf(failure);
      } else {
        expect(await result).toBeUndefined();
      }
    });

    it('fails without a file and sends nothing', async () => {
      // An empty list has no first entry, and the upload throws before it opens a request.
      const result = new Promise((_, reject) => http.uploadFile([]).subscribe({ error: reject }));
      await expect(result).rejects.toThrow();
      expect(requests).toEqual([]);
    });
  });
});
