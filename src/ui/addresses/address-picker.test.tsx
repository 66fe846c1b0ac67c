import type { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import { BrowserGeolocation } from '@platform/geolocation/browser-geolocation';
import { render, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { flashTexts } from '@testing/flash-texts';
import { startServices } from '@testing/start-services';
import { useForm } from '@ui/forms/use-form';
import { observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { expect, test } from 'vitest';
import { addressField, addressValues } from './address-field';
import { AddressPicker } from './address-picker';

const QUARRY_ROAD = '8240 W Quarry Road, Chicago, IL 60450, USA';
const GATE = { address: 'North gate', addressLatitude: '41.7', addressLongitude: '-87.9' };

function browserAt(app: App, position: { latitude: number; longitude: number } | null) {
  class Located extends BrowserGeolocation {
    override get isAvailable() {
      return position !== null;
    }
    override get isSecure() {
      return true;
    }
    override permissionState = async () => 'granted' as const;
    override getCurrent = async () => position ?? Promise.reject(new Error('No position'));
  }
  app.provide(BrowserGeolocation, () => new Located(app));
}

async function showPicker(record: object | null, position: Parameters<typeof browserAt>[1] = null) {
  const { app, demo } = await startServices({ provide: (app) => browserAt(app, position) });
  const model = observable({ ...addressValues(record, 'address'), ...record });

  const savedLatitudes: unknown[] = [];

  const Picker = observer(() => {
    const form = useForm({ model, submit: () => void savedLatitudes.push(model.addressLatitude) });
    return (
      <>
        <AddressPicker {...addressField(form, 'address')} />
        <button type="button" onClick={() => form.submit()}>
          Save
        </button>
      </>
    );
  });
  render(
    <AppContext value={app}>
      <Picker />
    </AppContext>,
    { reactStrictMode: true },
  );

  const input = screen.getByRole('combobox', { name: 'Address' });
  return { app, model, demo, savedLatitudes, user: userEvent.setup(), input };
}

test('a suggestion fills the text and the position, and leaves the geocoding to the server', async () => {
  const { model, user, input } = await showPicker(null);

  await user.type(input, '8240 quar');
  await user.click(await screen.findByRole('option', { name: QUARRY_ROAD }));

  await screen.findByTitle('Pin');
  expect(model).toMatchObject({
    address: QUARRY_ROAD,
    addressLatitude: '41.6',
    addressLongitude: '-87.8278',
    addressPlaceId: 'grid-8240-5',
    skipAddressGeocoding: false,
  });
});

test('a form that is saved at once waits for the position of its address', async () => {
  const { demo, savedLatitudes, user, input } = await showPicker(null);
  const release = demo.faults.hold({ path: '/maps/places' });

  await user.type(input, QUARRY_ROAD);
  await user.click(screen.getByRole('button', { name: 'Save' }));
  release();

  await waitFor(() => expect(savedLatitudes).toEqual(['41.6']));
});

test('a new text never goes with the old position, unless it cannot be found', async () => {
  const { model, user, input } = await showPicker(GATE);

  await user.type(input, ' of Atlantis');
  expect(model).toMatchObject({ addressLatitude: null, skipAddressGeocoding: false });

  await user.tab();
  await screen.findByText(/couldn't find this address/);
  expect(model).toMatchObject({ ...GATE, address: 'North gate of Atlantis', skipAddressGeocoding: true });
});

test('whoever saves a new address at once reads that it has kept the former position', async () => {
  const { app, savedLatitudes, user, input } = await showPicker(GATE);

  await user.type(input, ' of Atlantis');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(savedLatitudes).toEqual([GATE.addressLatitude]));
  expect(flashTexts(app)).toEqual([expect.stringMatching(/^We couldn't find "North gate of Atlantis"/)]);
});

test('if a new text cannot be looked up, the server finds it, and it does not get the old position', async () => {
  const { model, demo, user, input } = await showPicker(GATE);
  demo.faults.add({ path: '/maps/places', status: 422 });

  await user.type(input, ' Road, Chicago{Tab}');
  await screen.findByText(/couldn't look this address up/);
  expect(model).toMatchObject({
    address: 'North gate Road, Chicago',
    addressLatitude: null,
    skipAddressGeocoding: false,
  });
});

test.each([
  ['isAddressLocked', '41.6', 0],
  ['isAddressFormattedAddress', GATE.addressLatitude, 1],
])('with %s, the pin of a text that is replaced goes to %s', async (flag, addressLatitude, noticeCount) => {
  const { model, user, input } = await showPicker({ ...GATE, [flag]: true });

  await user.clear(input);
  await user.type(input, '8240 W Quarry Road{Tab}');

  await waitFor(() => expect(model.addressLatitude).toBe(addressLatitude));
  expect(model).toMatchObject({ address: '8240 W Quarry Road', skipAddressGeocoding: true });
  expect(screen.queryAllByText(/^The pin stays/)).toHaveLength(noticeCount);
});

test.each([
  [false, QUARRY_ROAD],
  [true, 'North gate'],
])("the device's position is kept as it is (text locked: %s)", async (isAddressLocked, address) => {
  const position = { latitude: 41.601, longitude: -87.8278 };
  const { model, user } = await showPicker({ ...GATE, isAddressLocked }, position);

  await user.click(screen.getByRole('button', { name: 'Use My Location' }));

  await waitFor(() => expect(model.addressPlaceId).toBe('grid-8240-5'));
  expect(model).toMatchObject({ address, addressLatitude: '41.601', skipAddressGeocoding: true });
});

test('a device without a position changes nothing', async () => {
  const { model, user } = await showPicker(GATE);

  await user.click(screen.getByRole('button', { name: 'Use My Location' }));

  await screen.findByText("We couldn't get your location.");
  expect(model).toMatchObject(GATE);
});

test('a typed "latitude, longitude" is kept as the position, and takes the address of that place', async () => {
  const { model, user, input } = await showPicker(GATE);

  await user.clear(input);
  await user.type(input, '41.601, -87.8278{Tab}');

  await waitFor(() => expect(model.addressPlaceId).toBe('grid-8240-5'));
  expect(model).toMatchObject({
    address: QUARRY_ROAD,
    addressLatitude: '41.601',
    skipAddressGeocoding: true,
  });
});

test('stops searching once the field has been left right after the last letter', async () => {
  const { user, input } = await showPicker(null);

  await user.type(input, 'Atlantis');
  await user.tab();
  await screen.findByText(/We couldn't find this address/);

  await waitFor(() => expect(document.querySelector('.animate-spin')).toBeNull());
});
