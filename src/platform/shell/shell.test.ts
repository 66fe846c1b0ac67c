import { platformApp } from '@testing/platform-app';
import { describe, expect, test, vi } from 'vitest';
import { FlashMessages } from '../flash/flash-messages';
import { GoogleTranslate } from '../translation/google-translate';
import { Translator } from '../translation/translator';
import { Device } from './device';
import { PhoneDialogs } from './phone-dialogs';
import { PhotoChooser } from './photo-chooser';
import { PushNotifications } from './push-notifications';
import { SimulatedShell } from './simulated/simulated-shell';

test("the phone's own questions are in the user's language, and in English where a text has no translation", async () => {
  const shell = new SimulatedShell();
  const { app } = platformApp({ shell });
  app.use(Translator).phrases = { Photo: 'Foto', 'From Photos': 'De la galería' };
  app.use(GoogleTranslate).changeLocale('es-MX');

  shell.answers = ['De la galería'];
  expect(await app.use(PhoneDialogs).choose('Photo', ['Take Picture', 'From Photos'])).toBe(1);
  expect(shell.callsTo('choose')).toEqual([['Foto', ['Take Picture', 'De la galería']]]);
});

describe('the device', () => {
  test('a browser keeps one id between visits', async () => {
    const { app } = platformApp();
    const id = await app.use(Device).whenIdentified;

    expect(id).toMatch(/^[0-9a-f]{32}$/);
    expect(await new Device(app).whenIdentified).toBe(id);
  });

  test('a phone that will not name itself still gets an id to sign in with', async () => {
    const shell = Object.assign(new SimulatedShell(), { languageTag: 'es-MX' });
    shell.failures.getDeviceId = new Error('Unavailable');
    const device = platformApp({ shell }).app.use(Device);

    await device.whenIdentified;

    expect(device).toMatchObject({ id: expect.stringMatching(/.+/), languageTag: 'es-MX' });
  });
});

describe('push messages', () => {
  const start = { locationTrackingAction: 'start' };

  test.each([
    [start, [[start]]],
    [{ locationTrackingRequest: JSON.stringify(start) }, [[start]]],
    [{ locationTrackingRequest: '{oops' }, []],
    [{ url: '#/now' }, []],
  ])('%j asks for tracking as %j', (data, requests) => {
    const shell = new SimulatedShell();
    const handler = vi.fn();
    platformApp({ shell }).app.use(PushNotifications).onLocationTrackingRequest(handler);

    shell.receivePush(data);

    expect(handler.mock.calls).toEqual(requests);
  });

  test('only a tap follows a link, also when it comes before anybody listens', () => {
    const shell = new SimulatedShell();
    const push = platformApp({ shell }).app.use(PushNotifications);
    const open = vi.fn();

    shell.receivePush({ url: '#/untouched' });
    shell.receivePush({ url: '#/tapped' }, { wasTapped: true });
    push.onLink(open);

    expect(open.mock.calls).toEqual([['#/tapped']]);
  });
});

describe('choosing photos', () => {
  function setUp(answer: string, photoCount: number) {
    const shell = new SimulatedShell();
    shell.answers = [answer];
    shell.photos = Array.from({ length: photoCount }, (_, index) => new Blob([`photo ${index}`]));
    const { app, errorReports } = platformApp({ shell });
    return { shell, errorReports, chooser: app.use(PhotoChooser), flashMessages: app.use(FlashMessages) };
  }

  test('gallery photos are named by position, at full size', async () => {
    const { shell, chooser } = setUp('From Photos', 3);

    const files = await chooser.choose();

    expect(files.map(({ name }) => name)).toEqual(['image-0.jpg', 'image-1.jpg', 'image-2.jpg']);
    expect(await files[2]?.text()).toBe('photo 2');
    expect(shell.callsTo('pickPhotos')).toEqual([[{ quality: 70, correctOrientation: true }]]);
  });

  test('the camera gives one image, resized when asked', async () => {
    const { shell, chooser } = setUp('Take Picture', 1);

    expect(await chooser.choose({ shouldResize: true })).toMatchObject([
      { name: 'image.jpg', type: 'image/jpeg' },
    ]);
    expect(shell.callsTo('takePhoto')).toMatchObject([[{ width: 2500, height: 2500 }]]);
  });

  test('tapping beside the choice opens neither the camera nor the gallery', async () => {
    const { shell, chooser } = setUp('', 3);

    expect(await chooser.choose()).toEqual([]);
    expect([shell.callsTo('pickPhotos'), shell.callsTo('takePhoto')]).toEqual([[], []]);
  });

  test('backing out is silent, and a failure is told and reported', async () => {
    const { shell, chooser, errorReports, flashMessages } = setUp('Take Picture', 0);
    expect(await chooser.choose()).toEqual([]);
    expect(flashMessages.queue).toEqual([]);

    shell.failures.pickPhotos = new Error('No access');
    expect(await chooser.choose()).toEqual([]);
    expect(errorReports.reports.map(({ message }) => message)).toEqual(['Error getting image: ']);
    expect(flashMessages.queue.map(({ message }) => message)).toEqual([expect.stringMatching(/^No photo/)]);
  });
});
