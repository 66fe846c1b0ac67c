import './compare-records';
import '@testing-library/jest-dom/vitest';
import { cleanup } from '@testing-library/react';
import { afterEach, vi } from 'vitest';
import { mendHappyDom } from './mend-happy-dom';

if (typeof document !== 'undefined') mendHappyDom();

afterEach(() => {
  cleanup();
  vi.useRealTimers();

  // Test files share one window, and would otherwise start wherever the last one had scrolled to.
  if (typeof window !== 'undefined') window.scrollTo(0, 0);
});
