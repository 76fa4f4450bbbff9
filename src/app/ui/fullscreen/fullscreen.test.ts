/*
 * Runs the toggle against a stubbed shell and reads its state from the button's title, before and
 * after one click.
 */
import { TestBed } from '@angular/core/testing';

import { TranslationService } from '../../core/i18n/translation.service';
import { FullscreenToggleComponent } from './fullscreen-toggle.component';

it('follows the shell where it has a window of its own', async () => {
  let isFull = false;
  // Stubbed before the component is created, because its constructor already asks the shell for
  // the state.
  vi.stubGlobal('tavro', {
    isFullscreen: () => Promise.resolve(isFull),
    toggleFullscreen: () => Promise.resolve((isFull = !isFull)),
  });
  TestBed.inject(TranslationService).setLanguage('en');
  const fixture = TestBed.createComponent(FullscreenToggleComponent);
  const button: HTMLButtonElement = fixture.nativeElement.querySelector('button');
  await fixture.whenStable();
  expect(button.title).toBe('Fullscreen');
  button.click();
  await fixture.whenStable();
  expect(button.title).toBe('Exit Fullscreen');
  vi.unstubAllGlobals();
});
