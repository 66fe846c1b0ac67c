import { GoogleTranslate } from '@platform/translation/google-translate';
import { asNamed, Translated } from '@platform/translation/translated';
import { Translator } from '@platform/translation/translator';
import { act, screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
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
