import './compare-records';
import '@testing-library/jest-dom/vitest';
import { cleanup, configure } from '@testing-library/react';
import { afterAll, afterEach, vi } from 'vitest';
import { elementError } from './element-error';
import { mendHappyDom } from './mend-happy-dom';
import { skipOwnerStacks } from './skip-owner-stacks';

if (typeof document !== 'undefined') mendHappyDom();
skipOwnerStacks();

// A screen's first test also loads its code, which on a busy machine takes more than the usual second.
configure({ asyncUtilTimeout: 20_000, getElementError: elementError });

afterEach(() => {
  cleanup();
  vi.useRealTimers();

  // Test files share one window, and would otherwise start wherever the last one had scrolled to.
  if (typeof window !== 'undefined') window.scrollTo(0, 0);
});

// A test may end while code that its screen asked for is still being imported. Vitest would cut that import off with
// the file, and hand the failure from the shared module cache to whichever later file needs the same module. On a busy
// machine that import may take as long as a test.
afterAll(() => vi.dynamicImportSettled(), 120_000);
