/*
 * Tests the picker through a small host that binds its list both ways and records its outputs.
 * Each request to the stubbed `HttpService` leaves a `Subject` in `uploads`, so a test decides
 * when, in what order and with what result an upload ends. `setUp` draws the host and returns
 * readers for the page, and `succeed` finishes one upload.
 */
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { Subject } from 'rxjs';
import { PICTURE_SOURCE } from '@app/device/camera';
import { File } from '@app/models/file';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { HttpService } from '@app/core/http.service';
import { Navigation } from '@app/core/navigation';
import { Uploads } from '@app/components/form/uploads';
import { FilePickerComponent } from './file-picker.component';

/**
 * The host provides `Uploads`, as a form around the picker would; `setUp` reads the same instance
 * back through the host's injector.
 */
@Component({
  imports: [FilePickerComponent],
  providers: [Uploads],
  template: `
    <file-picker-component
      [(files)]="files"
      [useSingleFile]="single"
      [onlyImage]="onlyImage"
      [pickPhoto]="false"
      (onUploadStarted)="heard.push('started')"
      (onUploadCompleted)="heard.push($event)"
    />
    <p>{{ files().length }}</p>
  `,
})
class Host {
  readonly files = signal<File[]>([]);
  /**
   * Plain fields, so they are set before the first drawing; a later change wouldn't notify Angular
   * by itself.
   */
  single = false;
  onlyImage = false;
  /**
   * Both outputs go into one list, so that their order can be checked too.
   */
  heard: unknown[] = [];
  picker = viewChild.required(FilePickerComponent);
}

/**
 * `File` is the app's model here and hides the browser's class, which is reached as
 * `globalThis.File` further down.
 */
const file = (name: string) => new File({ _id: name, name, type: 'application/pdf', url: 'https://files.example/a' });

describe('FilePickerComponent', () => {
  // One subject per request, in the order of sending. In the stub `push` returns the new length,
  // so the first request gets length 1 and with it `uploads[0]`.
  let uploads: Subject<File | undefined>[];
  const dialogs = { alert: vi.fn(), sheet: vi.fn() };

  async function setUp(look: Partial<Host> = {}, files: string[] = []) {
    const fixture = TestBed.createComponent(Host);
    // Fields and files are put on the host before the first wait, so the picker has them from its
    // first drawing on.
    Object.assign(fixture.componentInstance, look);
    fixture.componentInstance.files.set(files.map(file));
    await fixture.whenStable();
    const page: HTMLElement = fixture.nativeElement;
    return {
      host: fixture.componentInstance,
      picker: fixture.componentInstance.picker(),
      /** For the form around it. */
      running: fixture.debugElement.injector.get(Uploads).running,
      // Waits first, since entries added or removed just before reach the page only with the next
      // drawing.
      cancelButtons: async () => {
        await fixture.whenStable();
        return page.querySelectorAll<HTMLElement>('[aria-label="Cancelar envio"]');
      },
      // `host` is the length as the host's own template shows it, which proves that a change in
      // the picker came back through the binding.
      shown: async () => {
        await fixture.whenStable();
        return {
          tiles: page.querySelectorAll('a').length,
          uploading: page.querySelectorAll('.uploading').length,
          host: page.querySelector('p')!.textContent,
        };
      },
    };
  }

  function succeed(upload: number, name: string) {
    uploads[upload].next(file(name));
    uploads[upload].complete();
  }

  beforeEach(() => {
    uploads = [];
    // The `dialogs` mocks are shared by the tests, so without this their calls would add up.
    vi.clearAllMocks();
    // Failed uploads are logged, and so is each icon, since there are no icon files here.
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(console, 'log').mockReturnValue();
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        { provide: Dialogs, useValue: dialogs },
        { provide: Navigation, useValue: {} },
        { provide: HttpService, useValue: { uploadFile: () => uploads[uploads.push(new Subject()) - 1] } },
      ],
    });
  });

  it('reports parallel uploads once, when the last has ended, and leaves the running one its own entry', async () => {
    const { host, picker, running, shown, cancelButtons } = await setUp();
    picker.uploadFile('a');
    picker.uploadFile('b');
    succeed(0, 'a');
    expect(await shown()).toEqual({ tiles: 1, uploading: 1, host: '1' });
    // No completion yet, although 'a' has arrived: 'b' is still running.
    expect(host.heard).toEqual(['started', 'started']);

    // The entry of 'a' is gone by now, so the first cancel button belongs to 'b', whose request is
    // `uploads[1]`.
    (await cancelButtons())[0].click();
    // Cancelling has to let go of the request, not just hide its entry.
    expect(uploads[1].observed).toBe(false);
    expect(host.heard).toEqual(['started', 'started']);
    expect([picker.isUploading(), running()]).toEqual([false, 0]);

    picker.uploadFile('c');
    // The cancelled 'b' keeps its place in `uploads`, so 'c' is number 2.
    succeed(2, 'c');
    // `toBe` asks for the very list the host holds, not for an equal copy.
    expect(host.heard.at(-1)).toBe(host.files());
    expect(host.files().map(({ name }) => name)).toEqual(['a', 'c']);
  });

  it('clears all entries when one upload fails, and still takes the file of the other', async () => {
    const { host, picker, running, shown } = await setUp();
    picker.uploadFile('a');
    picker.uploadFile('b');
    uploads[0].error(new Error('lost'));
    // The entry of 'b' goes too, though its request runs on. That is why nothing is shown as
    // uploading here while the next line still counts one.
    expect(await shown()).toEqual({ tiles: 0, uploading: 0, host: '0' });
    expect([picker.isUploading(), running()]).toEqual([true, 1]);
    expect(dialogs.alert).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: 'Erro' }));
    succeed(1, 'b');
    // The failure is heard as undefined, the later success as the whole list.
    expect(host.heard).toEqual(['started', 'started', undefined, host.files()]);
    expect((await shown()).tiles).toBe(1);
  });

  it('says once that the line is lost, whatever was on its way, and again for what is sent later', async () => {
    const { picker } = await setUp();
    for (const name of ['a', 'b', 'c']) picker.uploadFile(name);
    // All three fail in one go, with no wait between them, and share a single alert.
    uploads.forEach((upload) => upload.error(new Error('lost')));
    expect(dialogs.alert).toHaveBeenCalledOnce();
    picker.uploadFile('d');
    uploads[3].error(new Error('lost'));
    expect(dialogs.alert).toHaveBeenCalledTimes(2);
  });

  it('sends what was photographed without a connection as soon as there is one', async () => {
    const { host, picker, running } = await setUp();
    // Set before the error, because the same failure with a connection would bring an alert.
    const line = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    picker.uploadFile('a');
    uploads[0].error(new Error('lost'));
    // The upload still counts as running, so a form would go on waiting for it.
    expect([dialogs.alert.mock.calls.length, running()]).toEqual([0, 1]);
    // Restored before the event, so that a listener finds the connection back when it looks.
    line.mockRestore();
    dispatchEvent(new Event('online'));
    // The second attempt is a request with a subject of its own, hence the 1 below. It may come
    // with a delay, so up to 10 seconds are allowed.
    await vi.waitFor(() => expect(uploads).toHaveLength(2), 10_000);
    succeed(1, 'a');
    expect(host.files().map(({ name }) => name)).toEqual(['a']);
  });

  it('takes an answer without a file for a failure', async () => {
    const { host, picker } = await setUp();
    picker.uploadFile('a');
    // Without `complete`: the empty value alone must count as the failure.
    uploads[0].next(undefined);
    expect(host.heard).toEqual(['started', undefined]);
    expect(host.files()).toEqual([]);
  });

  it('keeps the last file alone where the host wants a single one', async () => {
    const { host, picker } = await setUp({ single: true });
    picker.uploadFile('a');
    succeed(0, 'a');
    picker.uploadFile('b');
    succeed(1, 'b');
    expect(host.files()).toHaveLength(1);
    // With a single file the output carries the file itself, not a list.
    expect(host.heard.at(-1)).toBe(host.files()[0]);
    expect(host.files()[0].name).toBe('b');
  });

  it('removes the file at position 0, or the last without a position', async () => {
    const { host, picker, shown } = await setUp({}, ['a', 'b', 'c']);
    // 0 is falsy, so a mere truth check would take it for a missing position and remove 'c'. Here
    // 'a' goes first, then 'c' as the last, and 'b' is left.
    picker.removeFile(0);
    picker.removeFile();
    expect(host.files().map(({ name }) => name)).toEqual(['b']);
    expect(await shown()).toEqual({ tiles: 1, uploading: 0, host: '1' });
  });

  it('makes a form wait for a picture from its choice on, not only once it is ready to be sent', async () => {
    // A promise that never settles holds the picture in preparation, so the count can reach 1 only
    // if it starts before the picture is ready.
    vi.stubGlobal('createImageBitmap', () => new Promise(() => undefined));
    const { picker, running } = await setUp();
    void picker.getPictureFrom(PICTURE_SOURCE.SAVED_PHOTO_ALBUM);
    // Nothing is awaited since the call, so the input must already be in the document when the
    // call returns.
    const chooser = document.querySelector('input[type=file]')!;
    // The browser's `files` takes no plain array, so the property is defined anew on this one
    // element.
    Object.defineProperty(chooser, 'files', { value: [new globalThis.File(['x'], 'a.jpg', { type: 'image/jpeg' })] });
    chooser.dispatchEvent(new Event('change'));
    await vi.waitFor(() => expect(running()).toBe(1));
    vi.unstubAllGlobals();
  });

  it('always offers the camera where only pictures count', async () => {
    // `lastCall` is the sheet opened most recently, so the helper serves after each `pickFile`.
    const texts = () => dialogs.sheet.mock.lastCall![0].buttons.map(({ text }: SheetButton) => text);
    (await setUp({ onlyImage: true })).picker.pickFile();
    // The host sets `pickPhoto` to false, yet the photo entry is there; without `onlyImage`, as in
    // the second case, it is left out.
    expect(texts()).toEqual(['Do arquivo', 'Foto da câmera']);
    (await setUp()).picker.pickFile();
    expect(texts()).toEqual(['Do arquivo', 'Vídeo da camera', 'Gravar aúdio']);
  });
});
