import { GoogleTranslate } from '@platform/translation/google-translate';
import { asNamed, Translated } from '@platform/translation/translated';
import { Translator } from '@platform/translation/translator';
import { act, screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { Select } from '../selects/select';
import { Dialog } from './dialog';

test('what is opened from a translated layout is translated too, but no name in it', async () => {
  const { app } = renderKit(
    <Translated>
      <Dialog title="Load" onClose={() => {}}>
        Done by {asNamed('Late')}
      </Dialog>
    </Translated>,
  );

  app.use(Translator).phrases = { Load: 'Carga', 'Done by': 'Hecho por', Late: 'Tarde' };
  act(() => app.use(GoogleTranslate).changeLocale('es'));

  await waitFor(() =>
    expect(screen.getByRole('dialog', { name: 'Carga' })).toHaveTextContent('Hecho por Late'),
  );
});

test('an option that is not in view yet is found by what it is called in the language of the reader', async () => {
  const options = Array.from({ length: 40 }, (_, value) => ({ value, label: value < 39 ? 'Load' : 'Late' }));
  const { app, user } = renderKit(
    <Translated>
      <Select label="Reason" options={options} value={null} onChange={() => {}} />
    </Translated>,
  );
  app.use(Translator).phrases = { Late: 'Atrás' };
  act(() => app.use(GoogleTranslate).changeLocale('es'));

  await user.click(screen.getByRole('combobox', { name: 'Reason' }));
  await user.keyboard('atras');

  expect(await screen.findByRole('option', { name: 'Atrás' })).toBeVisible();
  expect(screen.getAllByRole('option')).toHaveLength(1);
});
