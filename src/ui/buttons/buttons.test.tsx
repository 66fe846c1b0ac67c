import { ServerError } from '@core/errors/server-error';
import { act, fireEvent, screen } from '@testing-library/react';
import { freezeTime } from '@testing/platform-app';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { BtnGrp } from './btn-grp';
import { BtnHref } from './btn-href';
import { BtnLinkTo } from './btn-link-to';
import { ClickTaskButton } from './click-task-button';
import { PrintWhenReadyButton } from './print-when-ready-button';

const press = (name: string) => fireEvent.click(screen.getByText(name));
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

const OPTIONS = ['a', 'b', 'c'].map((value) => ({ value, label: value }));

test('a group adds to and takes from a selection that is given as text', () => {
  const onSelect = vi.fn<(values: string[]) => void>();
  renderKit(
    <BtnGrp aria-label="Letters" multipleChoice options={OPTIONS} selected="a,b" onSelect={onSelect} />,
  );

  press('c');
  press('a');

  expect(onSelect.mock.calls).toEqual([[['a', 'b', 'c']], [['b']]]);
});

test('a single choice is undone only where that is enabled', () => {
  const onSelect = vi.fn<(value: string | null) => void>();
  const { rerender } = renderKit(
    <BtnGrp aria-label="Letters" options={OPTIONS} selected="a" onSelect={onSelect} />,
  );
  press('a');
  expect(onSelect).not.toHaveBeenCalled();

  rerender(
    <BtnGrp aria-label="Letters" enableUnselection options={OPTIONS} selected="a" onSelect={onSelect} />,
  );
  press('a');
  expect(onSelect).toHaveBeenCalledWith(null);
});

test('a cancellable button counts down before it acts, and a second click calls it off', async () => {
  freezeTime();
  const [onClick, onCancel] = [vi.fn(), vi.fn()];
  renderKit(
    <ClickTaskButton isCancellable onClick={onClick} onCancel={onCancel}>
      Send
    </ClickTaskButton>,
  );

  press('Send');
  await pass(1500);
  press('Cancel (1)');
  await pass(5000);
  expect(onCancel).toHaveBeenCalledOnce();
  expect(onClick).not.toHaveBeenCalled();

  press('Send');
  await pass(1999);
  expect(onClick).not.toHaveBeenCalled();
  await pass(1);
  expect(onClick).toHaveBeenCalledOnce();
});

test('a button at work ignores further clicks and hands over its failure', async () => {
  const onError = vi.fn();
  const onClick = vi.fn(() => Promise.reject(new ServerError([{ detail: 'Too late' }])));
  renderKit(
    <ClickTaskButton onClick={onClick} onError={onError}>
      Send
    </ClickTaskButton>,
  );

  press('Send');
  press('Send');

  await expect.poll(() => onError).toHaveBeenCalledWith([{ detail: 'Too late' }]);
  expect(onClick).toHaveBeenCalledOnce();
});

test('printing waits until the screen is ready, and not once the print view has been left', async () => {
  freezeTime();
  const props = {
    onPrintRequested: vi.fn(),
    cancelPrintMode: vi.fn(),
    isPrintingRequested: false,
    isReadyToPrint: false,
  };
  const { page, rerender } = renderKit(<PrintWhenReadyButton {...props} />);
  const print = vi.spyOn(page, 'print');

  press('Print');
  await pass(5000);
  expect(props.onPrintRequested).toHaveBeenCalledOnce();
  expect(print).not.toHaveBeenCalled();

  rerender(<PrintWhenReadyButton {...props} isPrintingRequested />);
  press('Leave print view');
  rerender(<PrintWhenReadyButton {...props} isReadyToPrint />);
  await pass(5000);
  expect(print).not.toHaveBeenCalled();

  press('Print');
  await pass(2000);
  expect(print).toHaveBeenCalledOnce();
});

test('no button leads to a script or to a route without a screen', async () => {
  renderKit(
    <>
      <BtnLinkTo to="about.material-types">Served</BtnLinkTo>
      <BtnLinkTo to="about.third-party-status">Not served</BtnLinkTo>
      <BtnHref href="javascript:alert(1)">Script</BtnHref>
    </>,
  );

  expect(await screen.findByRole('link')).toHaveAttribute('href', '#/about/material-types');
  expect(screen.queryByText('Not served')).toBeNull();
});
