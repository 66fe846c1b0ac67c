import { fireEvent, screen, waitFor } from '@testing-library/react';
import { platformApp } from '@testing/platform-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { FocusKeeper } from './focus-keeper';

test('a dialog that leaves with the button that opened it hands the focus to the page, not to its first link', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <a href="#first">Home</a>
    <main tabindex="-1"><p>Two cards approved</p></main>
    <div role="dialog"><button>Approve</button></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const button = screen.getByRole('button', { name: 'Approve' });
  button.focus();
  fireEvent.keyDown(button, { key: 'Enter' });
  screen.getByRole('dialog').remove();

  await waitFor(() => expect(screen.getByRole('main')).toHaveFocus());
});

test('a dialog that does away with the button that opened it hands the focus to the row of that button', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main tabindex="-1"><a href="#first">Home</a><ul><li><button>Assign</button></li></ul></main>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();
  const press = (name: string) => {
    const button = screen.getByRole('button', { name });
    button.focus();
    fireEvent.keyDown(button, { key: 'Enter' });
  };

  press('Assign');
  document.body.insertAdjacentHTML('beforeend', '<div role="dialog"><button>Save</button></div>');
  press('Save');
  screen.getByRole('dialog').remove();
  screen.getByRole('listitem').innerHTML = '<button>More actions</button><button>Delete</button>';

  await waitFor(() => expect(screen.getByRole('button', { name: 'More actions' })).toHaveFocus());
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

    function press(button: HTMLElement | undefined) {
      button?.focus();
      fireEvent.keyDown(button ?? document, { key: 'Enter' });
    }
    async function accept(ticket: number) {
      const button = screen.getAllByRole('button', { name: 'Accept' })[ticket - 1];
      press(button);
      if (name === 'Confirm') {
        document.body.insertAdjacentHTML('beforeend', '<div role="dialog"><button>Confirm</button></div>');
        press(screen.getByRole('button', { name }));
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
  ['in view', 200, 'Hours'],
  ['far down the page', 2600, 'Previous day'],
])('a button that vanishes as a list loads anew, with a field %s', async (_, top, name) => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main tabindex="-1"><div><button>Previous day</button><button>Today</button></div></main>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const button = screen.getByRole('button', { name: 'Today' });
  button.focus();
  fireEvent.keyDown(button, { key: 'Enter' });
  button.remove();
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
      <section><button>Add Cause</button><form><input data-control aria-label="Cause"></form></section>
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
  await waitFor(() => expect(screen.getByRole('button', { name: 'Add Cause' })).toHaveFocus());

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
      <p><button>Accept</button></p><p><button>Ticket 2</button></p></div></main>`;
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
  document.body.innerHTML = '<main><button>Show 27 Earlier</button><button>Send</button></main>';
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const next = screen.getByRole('button', { name: 'Send' });
  const scrollIntoView = vi.fn<() => void>();
  Object.assign(next, { scrollIntoView, getBoundingClientRect: () => new DOMRect(0, 5000, 300, 40) });
  const button = screen.getByRole('button', { name: /Earlier/ });
  fireEvent.pointerDown(button);
  button.remove();

  await waitFor(() => expect(next).toHaveFocus());
  expect(scrollIntoView).not.toHaveBeenCalled();
});

test('a form that Ctrl+S saves from its text area hands the focus back', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <main tabindex="-1"><button>Add Cause</button><form><textarea data-control></textarea></form></main>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const area = screen.getByRole('textbox');
  area.focus();
  fireEvent.keyDown(area, { key: 's', ctrlKey: true });
  area.closest('form')?.remove();

  await waitFor(() => expect(screen.getByRole('button', { name: 'Add Cause' })).toHaveFocus());
});

test('in a dialog, a button that gives way to a field and a select that adds one both lead on into it', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <div role="dialog"><button>Close</button><section><button>Held Hour</button>
      <button role="combobox" data-blank data-control aria-label="Add a criterion"></button></section></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();
  const press = (role: string) => {
    const control = screen.getByRole(role, { name: /Held|Add/ });
    control.focus();
    fireEvent.keyDown(control, { key: 'Enter' });
    return control;
  };
  const addField = (label: string) =>
    document
      .querySelector('section')
      ?.insertAdjacentHTML('afterbegin', `<input data-control aria-label="${label}">`);

  press('button').remove();
  screen.getByRole('button', { name: 'Close' }).focus();
  addField('Price');
  await waitFor(() => expect(screen.getByRole('textbox', { name: 'Price' })).toHaveFocus());

  press('combobox');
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
