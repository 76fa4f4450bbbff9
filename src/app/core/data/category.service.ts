/*
 * Reads and changes the categories of products, one request per method. It keeps no list and
 * announces no change, so a page has to load again to show what was edited.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Category, CategoryRequest } from '../records/catalogue';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { path } from './request';

@Service()
export class CategoryService {
  private readonly api = inject(ApiService);

  getAllCategories(): Observable<Category[]> {
    return this.api.get('/categories');
  }

  getCategoryById(id: number): Observable<Category> {
    return this.api.get(path`/categories/${id}`);
  }

  createCategory(body: CategoryRequest): Observable<Category> {
    return this.api.post('/categories', body);
  }

  updateCategory(id: number, body: CategoryRequest & Revised): Observable<void> {
    // The reply is empty, unlike that of createCategory; a caller who needs the stored state reads
    // it again.
    return this.api.put(path`/categories/${id}`, body);
  }

  /** Its products go with it. */
  deleteCategory(id: number, revision?: number): Observable<void> {
    // The revision goes in the query here, while an update carries it in the body.
    return this.api.delete(path`/categories/${id}${{ revision }}`);
  }
}
