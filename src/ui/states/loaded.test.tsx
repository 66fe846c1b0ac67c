import { type ErrorObject, NO_RESPONSE } from '@core/errors/server-error';
import { act, screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { FailedPart } from './failed-part';
import { Loaded } from './loaded';
import { LoadedItems } from './loaded-items';

test.each<[string, ErrorObject, number]>([
  ['what failed for want of a connection loads by itself', { detail: 'Not reached', status: NO_RESPONSE }, 3],
  ['what was refused does not', { detail: 'Not yours', status: '403' }, 0],
])('once the network is back, %s', (_, error, loads) => {
  const retry = vi.fn();
  const from = { value: undefined, isLoading: false, errors: [error], retry };
  const { internet } = renderKit(
    <>
      <Loaded from={from}>{() => null}</Loaded>
      <LoadedItems from={from} empty={{ title: 'Nothing' }}>
        {() => null}
      </LoadedItems>
      <FailedPart from={from} />
    </>,
  );

  act(() => internet.changes.emit('OFFLINE'));
  expect(retry).not.toHaveBeenCalled();

  act(() => internet.changes.emit('ONLINE'));
  expect(retry).toHaveBeenCalledTimes(loads);
});

test.each([
  [undefined, false, 'Nothing'],
  [undefined, true, 'held'],
  [[], false, 'held'],
])('with %j loaded, and showsHeld: %s, a list over the store shows "%s"', (value, showsHeld, text) => {
  const from = { value, isLoading: false, errors: [], retry: vi.fn() };
  renderKit(
    <LoadedItems from={from} items={['held']} showsHeld={showsHeld} empty={{ title: 'Nothing' }}>
      {(items) => items.join()}
    </LoadedItems>,
  );
  expect(screen.getByText(text)).toBeVisible();
});
