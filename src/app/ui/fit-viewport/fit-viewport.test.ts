/*
 * Runs the directive against stubbed window sizes and a fixed element position, then reads the
 * height it has written.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { FitViewportDirective } from './fit-viewport.directive';

@Component({
  imports: [FitViewportDirective],
  template: `<main appFitViewport></main>`,
})
class Page {}

// Rows hold innerWidth, innerHeight, top, scrollY and the expected height. In the second, 400 -
// 120 - 34 = 246 is raised to 360; in the third, 70 + 50 is the same 120 as in the first.
it.each([
  ['reaches the foot of the window', 901, 800, 120, 0, '646px'],
  ['is never lower than a few lines', 901, 400, 120, 0, '360px'],
  ['counts from the top of a scrolled page', 901, 800, 70, 50, '646px'],
  ['leaves narrow windows alone', 900, 800, 120, 0, ''],
])('%s', async (_, innerWidth, innerHeight, top, scrollY, height) => {
  for (const [name, value] of Object.entries({ innerWidth, innerHeight, scrollY })) {
    vi.stubGlobal(name, value);
  }
  const fixture = TestBed.createComponent(Page);
  const page: HTMLElement = fixture.nativeElement.querySelector('main');
  page.style.setProperty('--footer-height', '34px');
  page.getBoundingClientRect = () => ({ top }) as DOMRect;
  await fixture.whenStable();
  // Frame callbacks run in the order of their requests, so the directive's has run before this
  // one.
  await new Promise((resolve) => requestAnimationFrame(resolve));
  expect(page.style.height).toBe(height);
  vi.unstubAllGlobals();
});
