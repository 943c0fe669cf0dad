/*
 * Plays the server for one `update` that meets a conflict: the first PUT gets a 409, after which
 * the ad must be read and written again with the newer data.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Draft } from '@app/core/draft';
import { buildAdvertise, valuesOf } from '@app/models/advertise';
import { ClassificadoService } from './classificado.service';

it('changes an ad as it stands, once more when somebody was faster', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const server = TestBed.inject(HttpTestingController);
  const ad = { _id: 'ad', title: 'Bicicleta', description: 'Aro 29', price: 300, updatedAt: '10h' };
  let form = valuesOf(buildAdvertise(ad));
  const draft = new Draft(() => form).start();
  // The title changes after `start()`, so it is the one value that differs from where the draft
  // began.
  form = { ...form, title: 'Bicicleta azul' };
  const saved = vi.fn();
  TestBed.inject(ClassificadoService).update('c1', 'ad', draft).subscribe(saved);
  const answer = (method: string, body: object, options = {}) => {
    const call = server.expectOne((request) => request.method === method);
    call.flush(body, options);
    return call.request;
  };

  answer('GET', ad);
  const sent = answer('PUT', { error: 'RECORD_CHANGED: by Ana' }, { status: 409, statusText: 'Conflict' });
  expect(sent.url).toContain('?updatedAt=10h');
  // The second GET may not be out yet, and `expectOne` throws until it is, so this tries again.
  await vi.waitFor(() => answer('GET', { ...ad, price: 250, updatedAt: '11h' }));
  // The title comes from the form, but the price is the 250 of the second read, although the form
  // still holds 300.
  expect(answer('PUT', {}).body).toMatchObject({ title: 'Bicicleta azul', price: 250 });
  expect(saved).toHaveBeenCalled();
});
