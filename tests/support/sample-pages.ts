export interface SamplePage {
  name: string;
  widthMm: number;
  page: string;
}

// Imported by address: the application's own check looks after its types.
const samples = new URL('../../src/app/printing/testing/sample-pages.ts', import.meta.url);

/** What the shop prints: documents, and barcode labels. */
export const { samplePages, sampleLabels } = (await import(samples.href)) as {
  samplePages(): SamplePage[];
  sampleLabels(): SamplePage[];
};
