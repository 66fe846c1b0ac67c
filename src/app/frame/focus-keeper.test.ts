import type { Destination } from '@core/router/destination';
import { Router } from '@core/router/router';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { platformApp } from '@testing/platform-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { FocusKeeper } from './focus-keeper';

function press(name: string): HTMLElement {
  const button = screen.getByRole('button', { name });
  button.focus();
  fireEvent.keyDown(button, { key: 'Enter' });
  return button;
}

test('a dialog that does away with the button that opened it hands the focus to its row, not to a button that undoes it', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main tabindex="-1"><a href="#first">Home</a><ul><li><button>Assign</button></li></ul></main>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  press('Assign');
  document.body.insertAdjacentHTML('beforeend', '<div role="dialog"><button>Save</button></div>');
  press('Save');
  screen.getByRole('dialog').remove();
  screen.getByRole('listitem').innerHTML = '<button>Unassign</button>';
  await waitFor(() => expect(screen.getByRole('listitem')).toHaveFocus());

  press('Unassign');
  document.body.insertAdjacentHTML('beforeend', '<div role="dialog"><button>Yes</button></div>');
  press('Yes');
  screen.getByRole('dialog').remove();
  screen.getByRole('main').textContent = 'Nothing left';
  await waitFor(() => expect(screen.getByRole('main')).toHaveFocus());
});

test.each<[string, (main: HTMLElement, router: Router) => unknown]>([
  ['scrolled on', (main) => fireEvent.wheel(main)],
  [
    'come to another page',
    (_, router) => vi.spyOn(router, 'current', 'get').mockReturnValue({ path: '/plans' } as Destination),
  ],
])('whoever has %s is not brought back when a menu closes that no button has opened', async (_, moveOn) => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML =
    '<main tabindex="-1"><p><button>Accept</button></p><p><button>Next</button></p></main>';
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  press('Accept').remove();
  const main = screen.getByRole('main');
  moveOn(main, app.use(Router));
  main.focus();
  document.body.insertAdjacentHTML('beforeend', '<div role="dialog"><button>Close</button></div>');
  press('Close');
  screen.getByRole('dialog').remove();
  main.focus();

  await new Promise((resolve) => setTimeout(resolve, 800));
  expect(main).toHaveFocus();
});

test('a question over a dialog leads on within that dialog, which had put the focus on its "Close"', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main tabindex="-1"><button>Trucks</button></main>
    <div role="dialog"><button>Close</button><ul><li><button>Remove</button></li><li data-field><p><input data-control></p></li></ul></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  press('Trucks');
  press('Remove');
  document.body.insertAdjacentHTML('beforeend', '<div role="alertdialog"><button>Yes</button></div>');
  press('Yes');
  screen.getByRole('alertdialog').remove();
  screen.getAllByRole('listitem')[0]?.remove();
  screen.getByRole('button', { name: 'Close' }).focus();

  await waitFor(() => expect(screen.getByRole('listitem')).toHaveFocus());
});

test.each(['Accept', 'Confirm'])(
  'a row that "%s" takes off a long list hands the focus to the next row, and the last one to the row before',
  async (name) => {
    onTestFinished(() => document.body.replaceChildren());
    const row = (ticket: number) =>
      `<tbody><tr><td><button>Ticket ${ticket}</button></td></tr><tr><td><button>Accept</button></td></tr></tbody>`;
    document.body.innerHTML = `
      <main tabindex="-1"><button>Export</button><table>${[1, 2, 3].map(row).join('')}</table></main>`;
    const { app } = platformApp();
    app.use(FocusKeeper).start();

    async function accept(ticket: number) {
      const button = screen.getAllByRole('button', { name: 'Accept' })[ticket - 1];
      button?.focus();
      fireEvent.keyDown(button ?? document, { key: 'Enter' });
      if (name === 'Confirm') {
        document.body.insertAdjacentHTML('beforeend', '<div role="dialog"><button>Confirm</button></div>');
        press(name);
        screen.getByRole('dialog').remove();
      }
      button?.closest('tbody')?.remove();
      await waitFor(() => expect(document.activeElement).not.toBe(document.body));
    }

    await accept(2);
    expect(document.activeElement).toHaveTextContent('Ticket 3');
    await accept(2);
    expect(document.activeElement?.closest('tbody')).toHaveTextContent('Ticket 1');
  },
);

test.each([
  ['in view', 200, 'fine', 'Hours'],
  ['far down the page', 2600, 'fine', 'Days'],
  ['that would bring up the keyboard of a phone', 200, 'coarse', 'Days'],
])('a button that vanishes as a list loads anew, with a field %s', async (_, top, pointer, name) => {
  onTestFinished(() => document.body.replaceChildren());
  vi.spyOn(window, 'matchMedia').mockImplementation(
    (query) => ({ matches: query === `(pointer: ${pointer})` }) as MediaQueryList,
  );
  document.body.innerHTML = `
    <main tabindex="-1"><div aria-label="Days"><button>Previous day</button><button>Today</button></div></main>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  press('Today').remove();
  const field = document.createElement('input');
  field.setAttribute('aria-label', 'Hours');
  field.dataset.control = 'true';
  field.getBoundingClientRect = () => new DOMRect(0, top, 100, 30);
  screen.getByRole('main').append(field);

  await waitFor(() => expect(document.activeElement).toHaveAccessibleName(name));
});

test('a form that goes once its slow save is through, and a choice that brings another form, keep the place', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main tabindex="-1">
      <section id="causes"><button>Add Cause</button><form><input data-control aria-label="Cause"></form></section>
      <section id="type"><button role="combobox" aria-haspopup="dialog" aria-expanded="true">Type</button></section>
    </main>
    <div role="listbox" tabindex="0" aria-label="Types"></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Cause' });
  field.focus();
  fireEvent.keyDown(field, { key: 'Enter' });
  field.insertAdjacentHTML('afterend', '<button data-pending>Save</button>');
  field.blur();
  field.disabled = true;
  await new Promise((resolve) => setTimeout(resolve, 1300));
  expect(document.body).toHaveFocus();
  field.closest('form')?.remove();
  await waitFor(() => expect(document.querySelector('#causes')).toHaveFocus());

  const list = screen.getByRole('listbox');
  list.focus();
  fireEvent.keyDown(list, { key: 'Enter' });
  list.remove();
  const section = document.querySelector('#type');
  if (section) section.innerHTML = '<input data-control aria-label="Kind">';
  await waitFor(() => expect(screen.getByRole('textbox', { name: 'Kind' })).toHaveFocus());
});

test.each([
  ['leads on also in Safari, which focuses what is around a button', undefined, 'Ticket 2'],
  ['lets whoever scrolls on look at something else', 'pointercancel', 'Tickets'],
  ['lets whoever presses beside it go on there', 'pointerdown', 'Tickets'],
])('a row that goes %s', async (_, then, name) => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main><div tabindex="-1" aria-label="Tickets">
      <p><button>Accept</button></p><p aria-label="Ticket 2"><button>Details</button></p></div></main>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const button = screen.getByRole('button', { name: 'Accept' });
  fireEvent.pointerDown(button);
  button.closest('div')?.focus();
  await new Promise((resolve) => setTimeout(resolve, 100));
  button.closest('p')?.remove();
  if (then) fireEvent(screen.getByRole('main'), new PointerEvent(then, { bubbles: true }));

  await new Promise((resolve) => setTimeout(resolve, 800));
  expect(document.activeElement).toHaveAccessibleName(name);
});

test('whoever asks for earlier messages is not taken past them, to the button that they push out of view', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = '<main><button>Show 27 Earlier</button><form><button>Send</button></form></main>';
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const next = screen.getByRole('button', { name: 'Send' }).closest('form');
  const scrollIntoView = vi.fn<() => void>();
  Object.assign(next ?? {}, { scrollIntoView, getBoundingClientRect: () => new DOMRect(0, 5000, 300, 40) });
  const button = screen.getByRole('button', { name: /Earlier/ });
  fireEvent.pointerDown(button);
  button.remove();

  await waitFor(() => expect(next).toHaveFocus());
  expect(scrollIntoView).not.toHaveBeenCalled();
});

test('a form that Ctrl+S saves from its text area hands the focus back', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main tabindex="-1"><section><button>Add Cause</button><form><textarea data-control></textarea></form></section></main>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const area = screen.getByRole('textbox');
  area.focus();
  fireEvent.keyDown(area, { key: 's', ctrlKey: true });
  area.closest('form')?.remove();

  await waitFor(() => expect(document.querySelector('section')).toHaveFocus());
});

test('in a dialog, a button that gives way to a field and a select that adds one both lead on into it', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <div role="dialog"><button>Close</button><section><button>Held Hour</button>
      <button role="combobox" data-blank data-control aria-label="Add a criterion"></button></section></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();
  const addField = (label: string) =>
    document
      .querySelector('section')
      ?.insertAdjacentHTML('afterbegin', `<input data-control aria-label="${label}">`);

  press('Held Hour').remove();
  screen.getByRole('button', { name: 'Close' }).focus();
  addField('Price');
  await waitFor(() => expect(screen.getByRole('textbox', { name: 'Price' })).toHaveFocus());

  const select = screen.getByRole('combobox');
  select.focus();
  fireEvent.keyDown(select, { key: 'Enter' });
  addField('Job number');
  await waitFor(() => expect(screen.getByRole('textbox', { name: 'Job number' })).toHaveFocus());
});

test('a filter whose last choice is taken off keeps the focus in its list, although rows with boxes come', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main><button role="combobox" data-control aria-haspopup="dialog" aria-expanded="true">Open</button></main>
    <div role="listbox" tabindex="0" aria-label="Statuses"></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const choices = screen.getByRole('listbox');
  choices.focus();
  fireEvent.keyDown(choices, { key: 'Enter' });
  screen.getByRole('combobox').dataset.blank = 'true';
  screen.getByRole('main').insertAdjacentHTML('beforeend', '<input type="checkbox" data-control>');

  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(choices).toHaveFocus();
});

test('a select that is disabled while it saves what was chosen has the focus again afterwards', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main><button role="combobox" aria-haspopup="dialog" aria-expanded="true">Customer</button></main>
    <div role="listbox" tabindex="0"></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const list = screen.getByRole('listbox');
  list.focus();
  fireEvent.keyDown(list, { key: 'Enter' });
  list.remove();
  const select = screen.getByRole('combobox');
  select.toggleAttribute('disabled', true);
  await new Promise((resolve) => setTimeout(resolve, 200));
  select.toggleAttribute('disabled', false);

  await waitFor(() => expect(select).toHaveFocus());
});
