import { AppContext } from '@core/services/use-service';
import { render, waitFor } from '@testing-library/react';
import { platformApp, settled } from '@testing/platform-app';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { CloudTranslator } from './cloud-translator';
import { GoogleTranslate } from './google-translate';
import { ProperNames } from './proper-names';
import { Translator } from './translator';
import { useAutoTranslate } from './use-auto-translate';

function Panel({ children, disabled }: { children: ReactNode; disabled?: boolean }) {
  return <div ref={useAutoTranslate({ disabled })}>{children}</div>;
}

function setUp(locale: string) {
  const { app, errorReports } = platformApp();
  const translator = app.use(Translator);
  translator.phrases = { Load: 'Carga', Done: 'Hecho', Late: 'Tarde' };
  const service = app.use(GoogleTranslate);
  service.changeLocale(locale);

  const wrapper = ({ children }: { children: ReactNode }) => <AppContext value={app}>{children}</AppContext>;
  return { service, errorReports, wrapper, sent: vi.spyOn(translator, 'translateAll') };
}

test('texts go out together and once, until the cache is deleted', async () => {
  const { service, sent } = setUp('es-MX');

  expect(await Promise.all(['Load', 'Done', 'Load'].map((text) => service.translate(text)))).toEqual([
    'Carga',
    'Hecho',
    'Carga',
  ]);
  await service.translate('Load');
  service.deleteTranslationCache();
  await service.translate('Load');

  expect(sent.mock.calls).toEqual([
    [['Load', 'Done'], 'en', 'es'],
    [['Load'], 'en', 'es'],
  ]);
});

test('a failure leaves the text alone, is reported and is not cached', async () => {
  const { service, sent, errorReports } = setUp('es');
  sent.mockRejectedValueOnce(new Error('Quota'));

  expect([await service.translate('Load'), await service.translate('Load')]).toEqual(['', 'Carga']);
  expect(errorReports.reports).toHaveLength(1);
});

test('the outside service is asked for plain text, a hundred texts at a time', async () => {
  const { app, internet } = platformApp({ configuration: { googleTranslateKey: 'KEY' } });
  app.provide(Translator, () => new CloudTranslator(app));
  internet.respond = (_address, init) => {
    const { q, format } = JSON.parse(init?.body as string) as { q: string[]; format: string };
    return Response.json({
      data: { translations: q.map((text) => ({ translatedText: `${format} ${text}` })) },
    });
  };

  const texts = Array.from({ length: 150 }, (_, index) => `Stop ${'I'.repeat(index + 1)}`);
  const translations = await Promise.all(
    texts.map((text) => app.use(GoogleTranslate).translate(text, 'en', 'pt')),
  );

  expect(translations).toEqual(texts.map((text) => `text ${text}`));
  expect(internet.requests).toHaveLength(2);
});

test('an element follows its changing content and the language, and React keeps its nodes', async () => {
  const { service, sent, wrapper } = setUp('es');
  const panel = (status: string) => (
    <Panel>
      {'Load '}
      <b>{status}</b> <i translate="no">Done</i>
    </Panel>
  );

  const { container, rerender } = render(panel('Late'), { wrapper });
  await waitFor(() => expect(container.textContent).toBe('Carga Tarde Done'));
  expect(container.firstElementChild).toHaveAttribute('lang', 'es');

  rerender(panel('Done'));
  await waitFor(() => expect(container.textContent).toBe('Carga Hecho Done'));
  expect(sent.mock.calls.map(([texts]) => texts)).toEqual([['Load', 'Late'], ['Done']]);

  service.changeLocale('');
  expect(container.innerHTML).toBe('<div>Load <b>Done</b> <i translate="no">Done</i></div>');
});

test('a field is called in the language of the reader, aloud too, and what is typed stays', async () => {
  const { service, wrapper } = setUp('es');
  const field = (label: string) => (
    <Panel>
      <textarea aria-label={label} placeholder="Load" defaultValue="Late" />
      <i translate="no" title="Late" />
    </Panel>
  );
  const { container, rerender } = render(field('Late'), { wrapper });
  const shown = container.querySelector('textarea');

  await waitFor(() => expect(shown).toHaveAttribute('placeholder', 'Carga'));
  expect(shown).toHaveAccessibleName('Tarde');
  rerender(field('Done'));
  await waitFor(() => expect(shown).toHaveAccessibleName('Hecho'));

  expect(shown).toHaveValue('Late');
  expect(container.querySelector('i')).toHaveAttribute('title', 'Late');

  service.changeLocale('en');
  expect(shown).toHaveAttribute('placeholder', 'Load');
  expect(shown).toHaveAccessibleName('Done');
});

test('names within a sentence stay, and the sentence is asked for once for all of them', async () => {
  const { service, sent } = setUp('es');
  const names = service.use(ProperNames);
  for (const name of ['Stone', 'Dale Stone', 'Ridge Road', 'Ridge Road Paving']) names.add(name);
  sent.mockImplementation(async (texts) =>
    texts.map((text) => text.replace(/Stone from (\w+) for (\w+)/, 'Piedra de $1 para $2')),
  );

  expect([
    await service.translate('Stone from Ridge Road Paving for Dale Stone'),
    await service.translate('Stone from Dale Stone for Ridge Road'),
  ]).toEqual(['Piedra de Ridge Road Paving para Dale Stone', 'Piedra de Dale Stone para Ridge Road']);
  expect(sent).toHaveBeenCalledTimes(1);
});

test('a slow translation does not overwrite a newer text', async () => {
  const { sent, wrapper } = setUp('es');
  let respondFirst = (_translations: string[]) => {};
  sent.mockReturnValueOnce(new Promise((resolve) => (respondFirst = resolve)));

  const { container, rerender } = render(<Panel>Late</Panel>, { wrapper });
  await settled();
  rerender(<Panel>Done</Panel>);
  await waitFor(() => expect(container.textContent).toBe('Hecho'));
  respondFirst(['Tarde']);
  await settled();

  expect(container.textContent).toBe('Hecho');
});

test.each([
  ['en-US', false],
  ['es', true],
])('nothing is touched in %s with disabled %s', async (locale, disabled) => {
  const { sent, wrapper } = setUp(locale);

  const { container } = render(<Panel disabled={disabled}>Load</Panel>, { wrapper });
  await settled();

  expect(container.innerHTML).toBe('<div>Load</div>');
  expect(sent).not.toHaveBeenCalled();
});

test('texts that differ in their numbers are asked for once, and numbers and codes never', async () => {
  const { service, sent } = setUp('es');
  sent.mockImplementation(async (texts) =>
    texts.map((text) =>
      text.replace(/(.+) min ago/, 'hace $1 min').replace(/Load (\S+) of (\S+)/, 'De $2, carga $1'),
    ),
  );
  const texts = ['12 min ago', '13 min ago', '1 min ago', 'Load 2 of 9', 'Load 3 of 10', 'Load 5 of 5'];

  expect(await Promise.all([...texts, '6:47', 'AM'].map((text) => service.translate(text)))).toEqual([
    'hace 12 min',
    'hace 13 min',
    'hace 1 min',
    'De 9, carga 2',
    'De 10, carga 3',
    'De 5, carga 5',
    '',
    '',
  ]);
  expect(sent.mock.calls.flatMap(([texts]) => texts)).toEqual(['12 min ago', '1 min ago', 'Load 2 of 9']);
});

test('where a language counts 24 hours, the afternoon stays the afternoon', async () => {
  const { service, sent } = setUp('pl');
  sent.mockImplementation(async (texts) =>
    texts.map((text) => text.replace('12:15 PM', '12:15').replace('3:15 PM', '15:15')),
  );

  expect([await service.translate('12:15 PM'), await service.translate('3:15 PM')]).toEqual([
    '12:15',
    '15:15',
  ]);
});
