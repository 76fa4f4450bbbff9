import { readFile } from 'node:fs/promises';

import { chromium } from '@playwright/test';
import { Hono } from 'hono';
import { html } from 'hono/html';

import { placeStandInShell, type PrintJob } from '../src/stand-in-shell.ts';
import { findBrowser } from './browser.ts';

/** Enough for a look back; a day of tests prints thousands. */
const KEPT_JOBS = 100;

const jobs: PrintJob[] = [];

/** The application's page with the stand-in shell in it. The built file itself never has it. */
export async function pageInShell(indexFile: string): Promise<string> {
  const page = await readFile(indexFile, 'utf8');
  return page.replace('<head>', `<head><script>(${placeStandInShell})()</script>`);
}

/** A page as PDF: a roll as long as its text, a sheet as its own styles say. */
export async function renderPdf(page: string): Promise<Uint8Array<ArrayBuffer>> {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    const tab = await browser.newPage({ javaScriptEnabled: false });
    await tab.setContent(page);
    const roll = await tab.evaluate(() => {
      const { width, height } = document.body.getBoundingClientRect();
      return document.body.matches('.roll') && { width, height: Math.ceil(height) + 1 };
    });
    const size = roll || { preferCSSPageSize: true };
    return new Uint8Array(await tab.pdf({ printBackground: true, ...size }));
  } finally {
    await browser.close();
  }
}

/** What the shell does outside the page: keeps the paper, and makes PDF files. */
export const standInShell = new Hono()
  .basePath('/stand-in-shell')
  .post('/jobs', async (context) => {
    jobs.push(await context.req.json());
    jobs.splice(0, jobs.length - KEPT_JOBS);
    return context.body(null, 204);
  })
  .post('/pdf', async (context) => {
    if (!findBrowser()) return context.text('No Chromium on this computer.', 501);
    const { page } = await context.req.json<{ page: string }>();
    return context.body(await renderPdf(page), 200, { 'Content-Type': 'application/pdf' });
  })
  .get('/jobs', (context) =>
    context.html(
      html`<!doctype html>
        <title>Printed</title>
        <ol>
          ${jobs.map(
            ({ by, details }, index) =>
              html`<li>
                ${by} ${JSON.stringify(details)} <a href="jobs/${index}">page</a>
                <a href="jobs/${index}/pdf">PDF</a>
              </li>`,
          )}
        </ol>`,
    ),
  )
  .get('/jobs/:index/:form?', async (context) => {
    const job = jobs[Number(context.req.param('index'))];
    if (!job) return context.notFound();
    // What is printed comes from names and notes that anybody may have typed.
    const onlyPaper = { 'Content-Security-Policy': "script-src 'none'" };
    if (!context.req.param('form')) return context.html(job.page, 200, onlyPaper);
    return context.body(await renderPdf(job.page), 200, { 'Content-Type': 'application/pdf' });
  });
